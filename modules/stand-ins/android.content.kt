package android.content

import android.content.pm.PackageManager
import android.net.Uri
import java.io.File
import java.io.InputStream

abstract class Context {
  abstract val packageName: String
  abstract val cacheDir: File
  abstract val packageManager: PackageManager
  abstract fun startActivity(intent: Intent)
  open val contentResolver: ContentResolver get() = throw NotImplementedError()
  open fun getSystemService(name: String): Any? = null

  companion object {
    const val AUDIO_SERVICE = "audio"
  }
}

fun interface ContentResolver {
  fun openInputStream(address: Uri): InputStream?
}

class Intent(val action: String) {
  var data: Uri? = null
  var type: String? = null
  var flags = 0

  fun setDataAndType(data: Uri?, type: String?) = apply {
    this.data = data
    this.type = type
  }

  fun addFlags(flags: Int) = apply { this.flags = this.flags or flags }

  companion object {
    const val ACTION_VIEW = "android.intent.action.VIEW"
    const val FLAG_GRANT_READ_URI_PERMISSION = 1
    const val FLAG_ACTIVITY_NEW_TASK = 0x10000000
  }
}
