package android.media.audiofx

class AcousticEchoCanceler private constructor() {
  var enabled = false
  fun release() = Unit

  companion object {
    fun isAvailable() = true
    fun create(audioSession: Int): AcousticEchoCanceler? = if (audioSession > 0) AcousticEchoCanceler() else null
  }
}
