package android.media

import java.util.concurrent.LinkedBlockingQueue
import java.util.concurrent.TimeUnit

object MediaRecorder {
  object AudioSource {
    const val VOICE_COMMUNICATION = 7
  }
}

class AudioDeviceInfo(val type: Int) {
  companion object {
    const val TYPE_WIRED_HEADSET = 3
    const val TYPE_WIRED_HEADPHONES = 4
    const val TYPE_USB_HEADSET = 22
  }
}

class AudioManager(private val outputs: Array<AudioDeviceInfo> = emptyArray()) {
  var mode = MODE_NORMAL
  var isSpeakerphoneOn = false

  fun getDevices(flags: Int): Array<AudioDeviceInfo> = if (flags == GET_DEVICES_OUTPUTS) outputs else emptyArray()

  companion object {
    const val MODE_NORMAL = 0
    const val MODE_IN_COMMUNICATION = 3
    const val GET_DEVICES_OUTPUTS = 2
  }
}

class AudioAttributes private constructor() {
  class Builder {
    fun setUsage(usage: Int) = apply { check(usage == USAGE_VOICE_COMMUNICATION) }
    fun setContentType(type: Int) = apply { check(type == CONTENT_TYPE_SPEECH) }
    fun build() = AudioAttributes()
  }

  companion object {
    const val USAGE_VOICE_COMMUNICATION = 2
    const val CONTENT_TYPE_SPEECH = 1
  }
}

class AudioFormat private constructor() {
  class Builder {
    fun setEncoding(encoding: Int) = apply { check(encoding == ENCODING_PCM_16BIT) }
    fun setSampleRate(rate: Int) = apply { check(rate > 0) }
    fun setChannelMask(mask: Int) = apply { check(mask == CHANNEL_OUT_MONO) }
    fun build() = AudioFormat()
  }

  companion object {
    const val ENCODING_PCM_16BIT = 2
    const val CHANNEL_IN_MONO = 16
    const val CHANNEL_OUT_MONO = 4
  }
}

/** A microphone that hears what a test puts into `heard`. */
class AudioRecord(source: Int, rate: Int, channel: Int, encoding: Int, size: Int) {
  val state = if (isBroken) 0 else STATE_INITIALIZED
  val audioSessionId = source + rate + channel + encoding + size
  fun startRecording() = Unit
  fun stop() = Unit
  fun release() = Unit

  fun read(bytes: ByteArray, offset: Int, size: Int): Int {
    val sound = heard.poll(5, TimeUnit.MILLISECONDS) ?: return 0
    sound.copyInto(bytes, offset, 0, minOf(size, sound.size))
    return sound.size
  }

  companion object {
    const val STATE_INITIALIZED = 1
    val heard = LinkedBlockingQueue<ByteArray>()
    var isBroken = false
    fun getMinBufferSize(rate: Int, channel: Int, encoding: Int) = rate * channel * encoding / 1000
  }
}

/** A loudspeaker that keeps what it has played in `played`, all but silence. */
class AudioTrack private constructor() {
  fun play() = Unit
  fun pause() = Unit
  fun flush() = Unit
  fun release() = Unit

  fun write(bytes: ByteArray, offset: Int, size: Int): Int {
    if (bytes.any { it != 0.toByte() }) played += bytes.copyOfRange(offset, offset + size)
    Thread.sleep(1)
    return size
  }

  class Builder {
    fun setAudioAttributes(attributes: AudioAttributes) = apply { attributes.hashCode() }
    fun setAudioFormat(format: AudioFormat) = apply { format.hashCode() }
    fun setBufferSizeInBytes(size: Int) = apply { check(size > 0) }
    fun build() = AudioTrack()
  }

  companion object {
    val played = LinkedBlockingQueue<ByteArray>()
    fun getMinBufferSize(rate: Int, channel: Int, encoding: Int) = rate * channel * encoding / 1000
  }
}
