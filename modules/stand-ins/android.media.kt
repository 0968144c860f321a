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
    const val TYPE_BUILTIN_SPEAKER = 2
    const val TYPE_WIRED_HEADSET = 3
    const val TYPE_WIRED_HEADPHONES = 4
    const val TYPE_BLUETOOTH_SCO = 7
    const val TYPE_USB_HEADSET = 22
    const val TYPE_HEARING_AID = 23
    const val TYPE_BLE_HEADSET = 26
  }
}

abstract class AudioDeviceCallback {
  abstract fun onAudioDevicesAdded(addedDevices: Array<out AudioDeviceInfo>?)
  abstract fun onAudioDevicesRemoved(removedDevices: Array<out AudioDeviceInfo>?)
}

/** A phone with an earpiece, a loudspeaker, and what a test plugs in. */
class AudioManager {
  var mode = MODE_NORMAL
  var isSpeakerphoneOn = false
  var isBluetoothScoOn = false
  var bluetoothCalls = 0
  var communicationType: Int? = null

  /** Earphones, of the types that Android gives them. */
  private var plugged = emptyList<AudioDeviceInfo>()
  private val callbacks = mutableListOf<AudioDeviceCallback>()
  private val owners = mutableSetOf<OnAudioFocusChangeListener>()
  val othersArePaused get() = owners.isNotEmpty()

  fun plug(vararg types: Int) {
    plugged = types.map(::AudioDeviceInfo)
    callbacks.forEach { it.onAudioDevicesAdded(null) }
  }

  val availableCommunicationDevices
    get() = plugged + listOf(1, AudioDeviceInfo.TYPE_BUILTIN_SPEAKER).map(::AudioDeviceInfo)

  fun getDevices(flags: Int): Array<AudioDeviceInfo> =
    if (flags == GET_DEVICES_OUTPUTS) availableCommunicationDevices.toTypedArray() else emptyArray()

  fun setCommunicationDevice(device: AudioDeviceInfo): Boolean {
    communicationType = device.type
    return true
  }

  fun clearCommunicationDevice() {
    communicationType = null
  }

  fun startBluetoothSco() {
    bluetoothCalls += 1
  }

  fun stopBluetoothSco() {
    bluetoothCalls -= 1
  }

  fun registerAudioDeviceCallback(callback: AudioDeviceCallback, handler: Any?) {
    check(handler == null)
    callbacks += callback
    callback.onAudioDevicesAdded(availableCommunicationDevices.toTypedArray())
  }

  fun unregisterAudioDeviceCallback(callback: AudioDeviceCallback) {
    callbacks -= callback
  }

  fun requestAudioFocus(listener: OnAudioFocusChangeListener, stream: Int, duration: Int): Int {
    check(stream == STREAM_MUSIC && duration == AUDIOFOCUS_GAIN_TRANSIENT_EXCLUSIVE)
    owners += listener
    return 1
  }

  fun abandonAudioFocus(listener: OnAudioFocusChangeListener): Int {
    owners -= listener
    return 1
  }

  fun interface OnAudioFocusChangeListener {
    fun onAudioFocusChange(change: Int)
  }

  companion object {
    const val MODE_NORMAL = 0
    const val MODE_IN_COMMUNICATION = 3
    const val GET_DEVICES_OUTPUTS = 2
    const val STREAM_MUSIC = 3
    const val AUDIOFOCUS_GAIN_TRANSIENT_EXCLUSIVE = 4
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

  init {
    open += 1
  }

  fun release() {
    open -= 1
  }

  fun read(bytes: ByteArray, offset: Int, size: Int): Int {
    val sound = heard.poll(5, TimeUnit.MILLISECONDS) ?: return 0
    sound.copyInto(bytes, offset, 0, minOf(size, sound.size))
    return sound.size
  }

  companion object {
    const val STATE_INITIALIZED = 1
    val heard = LinkedBlockingQueue<ByteArray>()
    var isBroken = false
    var open = 0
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
    fun build() = if (isBroken) throw UnsupportedOperationException() else AudioTrack()
  }

  companion object {
    val played = LinkedBlockingQueue<ByteArray>()
    var isBroken = false
    fun getMinBufferSize(rate: Int, channel: Int, encoding: Int) = rate * channel * encoding / 1000
  }
}
