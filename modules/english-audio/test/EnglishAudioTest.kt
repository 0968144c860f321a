import android.content.Context
import android.content.Intent
import android.content.pm.PackageManager
import android.media.AudioDeviceInfo
import android.media.AudioManager
import android.media.AudioRecord
import android.media.AudioTrack
import android.os.Build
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
    assertEquals(AudioManager.MODE_IN_COMMUNICATION to true, manager.mode to manager.othersArePaused)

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
    assertEquals(AudioManager.MODE_NORMAL to false, manager.mode to manager.othersArePaused)
  }

  @Test
  fun `the tutor speaks from earphones that come and go, or else from the loudspeaker`() {
    open(manager)
    manager.plug(AudioDeviceInfo.TYPE_BLUETOOTH_SCO)
    call("start")
    val used = mutableListOf(manager.communicationType)
    for (types in listOf(listOf(7, 3), listOf(3), listOf())) {
      manager.plug(*types.toIntArray())
      used += manager.communicationType
    }
    call("stop")
    manager.plug(AudioDeviceInfo.TYPE_BLUETOOTH_SCO)
    assertEquals(listOf(7, 3, 3, 2, null), used + manager.communicationType)
  }

  @Test
  fun `so it does before Android 12`() {
    val version = Build.VERSION.SDK_INT
    Build.VERSION.SDK_INT = 30
    open(manager)
    call("start")
    fun now() = listOf(manager.isSpeakerphoneOn, manager.isBluetoothScoOn, manager.bluetoothCalls == 1)
    assertEquals(listOf(true, false, false), now())
    repeat(2) { manager.plug(AudioDeviceInfo.TYPE_BLUETOOTH_SCO) }
    assertEquals(listOf(false, true, true), now())
    call("stop")
    assertEquals(listOf(false, false, false), now())
    Build.VERSION.SDK_INT = version
  }

  @Test
  fun `a microphone or a loudspeaker that is taken says so, and nothing stays open`() {
    open(manager)
    AudioRecord.isBroken = true
    assertFailsWith<CodedException> { call("start") }
    AudioRecord.isBroken = false
    AudioTrack.isBroken = true
    assertFailsWith<UnsupportedOperationException> { call("start") }
    AudioTrack.isBroken = false
    assertEquals(0 to AudioManager.MODE_NORMAL, AudioRecord.open to manager.mode)
  }

  @Test
  fun `other apps also pause while someone dictates`() {
    open(manager)
    call("pauseOthers", true)
    assertEquals(true, manager.othersArePaused)
    call("pauseOthers", false)
    assertEquals(false, manager.othersArePaused)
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
