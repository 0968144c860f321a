package android.net

import java.io.File

data class Uri(val text: String) {
  override fun toString() = text

  companion object {
    @JvmStatic
    fun parse(text: String) = Uri(text)

    @JvmStatic
    fun fromFile(file: File) = Uri("file://${file.toURI().rawPath}")
  }
}
