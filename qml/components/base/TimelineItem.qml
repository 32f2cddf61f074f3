import QtQuick 2.15
import QtQuick.Timeline 1.0

// Moves a timeline between its two ends, the states "start" and "finish". Its children are the keyframe groups.
Item {
    id: root

    default property alias keyframeGroups: timeline.keyframeGroups
    property int animationDuration: 1000
    property int maxFrameCount: 100
    readonly property alias timeline: timeline
    readonly property alias transition: movement

    readonly property bool isStartState: state === "start"
    readonly property bool isFinishState: state === "finish"
    readonly property bool isMovingToStart: isStartState && movement.running
    readonly property bool isMovingToFinish: isFinishState && movement.running
    readonly property bool isStart: isStartState && !movement.running
    readonly property bool isFinish: isFinishState && !movement.running

    signal movingToStartBeginned()
    signal movingToFinishBeginned()
    signal movingToStartCompleted()
    signal movingToFinishCompleted()

    function moveToFinish() {
        if (isFinishState)
            moveToStartImmediately()
        movement.runTo("finish", maxFrameCount)
        movingToFinishBeginned()
    }

    function moveToStart() {
        if (isStartState)
            moveToFinishImmediately()
        movement.runTo("start", 0)
        movingToStartBeginned()
    }

    function moveToFinishImmediately() {
        movement.jumpTo("finish", maxFrameCount)
    }

    function moveToStartImmediately() {
        movement.jumpTo("start", 0)
    }

    state: "start"
    states: [State { name: "start" }, State { name: "finish" }]

    data: [
        Timeline {
            id: timeline
            startFrame: 0
            endFrame: root.maxFrameCount
            enabled: root.enabled
        },
        NumberAnimation {
            id: movement

            // A move that is turned round takes as long as the way it has come.
            function runTo(state, frame) {
                stop()
                to = frame
                duration = Math.max(1, root.animationDuration * Math.abs(frame - timeline.currentFrame) / root.maxFrameCount)
                root.state = state
                start()
            }

            function jumpTo(state, frame) {
                stop()
                root.state = state
                timeline.currentFrame = frame
            }

            target: timeline
            property: "currentFrame"
            onFinished: root.isFinishState ? root.movingToFinishCompleted() : root.movingToStartCompleted()
        }
    ]
}
