import android.content.Context
import android.content.Intent
import android.content.pm.PackageManager
import android.media.AudioDeviceInfo
import android.media.AudioManager
import android.media.AudioRecord
import android.media.AudioTrack
import com.kestavia.englishaudio.CallSound
import com.kestavia.englishaudio.EnglishAudioModule
import com.kestavia.englishaudio.ReplyQueue
import expo.modules.kotlin.AppContext
import expo.modules.kotlin.exception.CodedException
import java.io.File
import java.util.Base64
import java.util.concurrent.TimeUnit
import kotlin.test.assertContentEquals
import kotlin.test.assertEquals
import kotlin.test.assertFailsWith
import kotlin.test.assertNotNull
import kotlin.test.assertNull
import org.junit.Test

class EnglishAudioTest {
  private val manager = AudioManager()
  private val module = EnglishAudioModule()
  private val functions by lazy { module.definition().functions }

  @Test
  fun `a call hears and speaks, holds its peace while muted, and gives the phone back`() {
    open(manager)
    call("start")
    assertEquals(AudioManager.MODE_IN_COMMUNICATION to true, manager.mode to manager.isSpeakerphoneOn)

    AudioRecord.heard += byteArrayOf(1, 2)
    assertEquals("captured" to mapOf("pcm_base64" to "AQI="), module.events.poll(5, TimeUnit.SECONDS))
    call("setMuted", true)
    AudioRecord.heard += byteArrayOf(3, 4)
    assertNull(module.events.poll(100, TimeUnit.MILLISECONDS))

    call("write", Base64.getEncoder().encodeToString(ByteArray(CallSound.playedBytes) { 7 }))
    assertNotNull(AudioTrack.played.poll(5, TimeUnit.SECONDS))
    assertEquals(mapOf("captured" to 1, "written" to 1), call("stats"))

    call("stop")
    call("stop")
    assertEquals(AudioManager.MODE_NORMAL to false, manager.mode to manager.isSpeakerphoneOn)
  }

  @Test
  fun `a headset stays in use, and a microphone that is taken says so`() {
    val withHeadset = AudioManager(arrayOf(AudioDeviceInfo(AudioDeviceInfo.TYPE_WIRED_HEADSET)))
    open(withHeadset)
    call("start")
    assertEquals(false, withHeadset.isSpeakerphoneOn)

    AudioRecord.isBroken = true
    assertFailsWith<CodedException> { call("start") }
    AudioRecord.isBroken = false
    assertEquals(AudioManager.MODE_NORMAL, withHeadset.mode)
  }

  @Test
  fun `a reply waits a moment, then plays without a gap, until it is over or interrupted`() {
    val replies = ReplyQueue()
    val frame = ByteArray(CallSound.playedBytes)
    fun next(): Byte = frame.also(replies::fill).last()

    assertEquals(0, next())
    replies.add(ByteArray(frame.size * 3 / 2) { 1 })
    repeat(10) { assertEquals(0, next()) }
    assertEquals(1, next())
    replies.add(ByteArray(frame.size) { 2 })
    replies.fill(frame)
    assertContentEquals(ByteArray(frame.size) { if (it < frame.size / 2) 1 else 2 }, frame)

    replies.clear()
    assertEquals(0, next())
    replies.add(ByteArray(frame.size) { 3 })
    repeat(10) { assertEquals(0, next()) }
    assertEquals(3, next())
  }

  private fun open(manager: AudioManager) {
    module.appContext = AppContext(object : Context() {
      override val packageName = "com.kestavia.app"
      override val cacheDir = File("")
      override val packageManager get(): PackageManager = throw NotImplementedError()
      override fun startActivity(intent: Intent) = Unit
      override fun getSystemService(name: String) = manager
    })
  }

  private fun call(name: String, argument: Any? = null) = functions.getValue(name)(argument)
}
