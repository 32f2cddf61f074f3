import QtQuick 2.15
import QtQuick.Particles 2.15
import "qrc:/components"

// Confetti all over the item.
ParticleSystem {
    id: root

    property alias emitRate: emitter.emitRate

    // What is emitted before the picture is loaded stays white.
    Timer {
        running: true
        interval: 200
        onTriggered: emitter.enabled = true
    }

    ImageParticle {
        source: "qrc:/basic/img/confetti.svg"
        color: "#B0B0B0"
        colorVariation: 1
        rotationVariation: 15
    }

    Emitter {
        id: emitter
        anchors.fill: parent
        anchors.margins: 40 * Style.scaleFactor
        enabled: false
        emitRate: 250
        lifeSpan: 2000
        startTime: 2000
        size: 12 * Style.scaleFactor
        sizeVariation: size / 4
        velocity: AngleDirection { angle: 30; magnitude: 10; magnitudeVariation: 10 }
    }
}
