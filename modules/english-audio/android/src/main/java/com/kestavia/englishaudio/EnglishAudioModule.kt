package com.kestavia.englishaudio

import android.content.Context
import android.media.AudioManager
import android.util.Base64
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Hears and speaks in a call. `index.ts` says what each function does. */
class EnglishAudioModule : Module() {
  private var line: CallLine? = null

  private val manager by lazy {
    val context = appContext.reactContext ?: throw Exceptions.ReactContextLost()
    context.getSystemService(Context.AUDIO_SERVICE) as AudioManager
  }
  private val others by lazy { OtherSounds(manager) }

  override fun definition() = ModuleDefinition {
    Name("EnglishAudio")
    Events("captured")

    AsyncFunction("start") {
      hangUp()
      line = CallLine(manager) { sound ->
        sendEvent("captured", mapOf("pcm_base64" to Base64.encodeToString(sound, Base64.NO_WRAP)))
      }
      null
    }

    AsyncFunction("stop") { hangUp() }
    AsyncFunction("write") { sound: String -> line?.say(Base64.decode(sound, Base64.DEFAULT)) }
    AsyncFunction("clear") { line?.fallSilent() }
    AsyncFunction("setMuted") { on: Boolean -> line?.isMuted = on }
    AsyncFunction("stats") { line?.stats() }
    AsyncFunction("pauseOthers") { on: Boolean -> if (on) others.pause() else others.resume() }

    OnDestroy { hangUp() }
  }

  private fun hangUp() {
    line?.close()
    line = null
  }
}
