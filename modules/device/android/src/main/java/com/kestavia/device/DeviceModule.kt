package com.kestavia.device

import android.content.Context
import android.graphics.Bitmap
import android.net.Uri
import expo.modules.kotlin.Promise
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import expo.modules.kotlin.sharedobjects.SharedRef
import java.io.File
import kotlin.concurrent.thread

/** `index.ts` says what each function does. */
class DeviceModule : Module() {
  private val context: Context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()

  private val keyboard = KeyboardWatch { appContext }

  override fun definition() = ModuleDefinition {
    Name("Device")

    AsyncFunction("copyDocument") { address: String, name: String, promise: Promise ->
      save(promise) { copyDocument(context, Uri.parse(address), name) }
    }

    AsyncFunction("saveOnWhite") { picture: SharedRef<Bitmap>, quality: Int, promise: Promise ->
      save(promise) { if (picture.ref.hasAlpha()) saveOnWhite(context, picture.ref, quality) else null }
    }

    OnActivityEntersForeground { keyboard.begin() }
  }
}

/** Gives the new file's address. It has a thread of its own, as requests wait for the one that functions share. */
private fun save(promise: Promise, write: () -> File?) {
  thread(name = "files") {
    runCatching(write).fold(
      { file -> promise.resolve(file?.let { Uri.fromFile(it).toString() }) },
      { failure -> promise.reject("ERR_NOT_SAVED", failure.message, failure) },
    )
  }
}
