import QtQuick 2.15
import QtMultimedia 5.15

// Plays a list of videos again and again, while it is seen.
VideoOutput {
    id: root

    property var sources: []
    property bool playing: true
    property alias muted: player.muted
    readonly property bool shouldPlay: playing && visible

    function rewind() {
        playlist.currentIndex = 0
        player.seek(0)
    }

    function followShouldPlay() {
        if (shouldPlay)
            player.play()
        else if (player.playbackState === MediaPlayer.PlayingState)
            player.pause()
    }

    source: player
    fillMode: VideoOutput.PreserveAspectCrop
    flushMode: VideoOutput.LastFrame

    onShouldPlayChanged: followShouldPlay()
    onSourcesChanged: {
        playlist.clear()
        playlist.addItems(sources)
        followShouldPlay()
    }

    MediaPlayer {
        id: player

        playlist: Playlist {
            id: playlist
            playbackMode: Playlist.Loop
        }
    }
}
