package com.kestavia.englishaudio

import android.media.AudioManager

/** What other apps play. The microphone would hear it, so it pauses while someone speaks. */
internal class OtherSounds(private val manager: AudioManager) {
  /** The system knows by it who has asked. */
  private val listener = AudioManager.OnAudioFocusChangeListener { }

  fun pause() {
    val untilGivenBack = AudioManager.AUDIOFOCUS_GAIN_TRANSIENT_EXCLUSIVE
    manager.requestAudioFocus(listener, AudioManager.STREAM_MUSIC, untilGivenBack)
  }

  fun resume() {
    manager.abandonAudioFocus(listener)
  }
}
