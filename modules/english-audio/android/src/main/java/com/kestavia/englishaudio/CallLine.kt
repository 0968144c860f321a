package com.kestavia.englishaudio

import android.media.AudioAttributes
import android.media.AudioFormat
import android.media.AudioManager
import android.media.AudioRecord
import android.media.AudioTrack
import android.media.MediaRecorder
import android.media.audiofx.AcousticEchoCanceler
import expo.modules.kotlin.exception.CodedException
import kotlin.concurrent.thread

private const val RATE = CallSound.SAMPLES_PER_SECOND
private const val ENCODING = AudioFormat.ENCODING_PCM_16BIT

/** The open microphone and the loudspeaker of a call. The system takes out of the one what the other says. */
internal class CallLine(manager: AudioManager, private val onCaptured: (ByteArray) -> Unit) {
  private val replies = ReplyQueue()
  private val microphone = openMicrophone()
  private val speaker = runCatching { openSpeaker() }.onFailure { microphone.release() }.getOrThrow()
  private val canceler =
    if (AcousticEchoCanceler.isAvailable()) AcousticEchoCanceler.create(microphone.audioSessionId) else null
  private val others = OtherSounds(manager)
  private val route = CallRoute(manager)

  @Volatile private var isOpen = true
  @Volatile var isMuted = false
  @Volatile private var captured = 0
  @Volatile private var written = 0

  private val threads: List<Thread>

  init {
    others.pause()
    route.open()
    canceler?.enabled = true
    microphone.startRecording()
    speaker.play()
    threads = listOf(thread(name = "call microphone") { listen() }, thread(name = "call speaker") { speak() })
  }

  fun say(sound: ByteArray) {
    written += 1
    replies.add(sound)
  }

  fun fallSilent() {
    replies.clear()
    speaker.pause()
    speaker.flush()
    speaker.play()
  }

  fun stats() = mapOf("captured" to captured, "written" to written)

  fun close() {
    isOpen = false
    microphone.stop()
    speaker.pause()
    speaker.flush()
    threads.forEach { it.join() }
    canceler?.release()
    microphone.release()
    speaker.release()
    route.close()
    others.resume()
  }

  private fun listen() {
    val sound = ByteArray(CallSound.capturedBytes)
    while (isOpen) {
      val count = microphone.read(sound, 0, sound.size)
      if (count < 0) return
      if (count == 0 || isMuted || !isOpen) continue
      captured += 1
      onCaptured(sound.copyOf(count))
    }
  }

  private fun speak() {
    val frame = ByteArray(CallSound.playedBytes)
    while (isOpen) {
      replies.fill(frame)
      if (speaker.write(frame, 0, frame.size) < 0) return
    }
  }
}

private fun openMicrophone(): AudioRecord {
  val least = AudioRecord.getMinBufferSize(RATE, AudioFormat.CHANNEL_IN_MONO, ENCODING)
  val source = MediaRecorder.AudioSource.VOICE_COMMUNICATION
  val size = maxOf(least, 4 * CallSound.capturedBytes)
  val microphone = AudioRecord(source, RATE, AudioFormat.CHANNEL_IN_MONO, ENCODING, size)
  if (microphone.state == AudioRecord.STATE_INITIALIZED) return microphone
  microphone.release()
  throw CodedException("ERR_NO_MICROPHONE", "The microphone can't be opened", null)
}

private fun openSpeaker(): AudioTrack {
  val attributes = AudioAttributes.Builder()
    .setUsage(AudioAttributes.USAGE_VOICE_COMMUNICATION)
    .setContentType(AudioAttributes.CONTENT_TYPE_SPEECH)
    .build()
  val format = AudioFormat.Builder()
    .setEncoding(ENCODING)
    .setSampleRate(RATE)
    .setChannelMask(AudioFormat.CHANNEL_OUT_MONO)
    .build()
  return AudioTrack.Builder()
    .setAudioAttributes(attributes)
    .setAudioFormat(format)
    .setBufferSizeInBytes(AudioTrack.getMinBufferSize(RATE, AudioFormat.CHANNEL_OUT_MONO, ENCODING))
    .build()
}
