package android.graphics

import java.io.OutputStream

/** A picture of one colour, or of none. */
class Bitmap(var color: Int, private val isMutable: Boolean = false) {
  fun hasAlpha() = color == 0
  fun copy(config: Config, isMutable: Boolean): Bitmap? = Bitmap(color, isMutable && config == Config.ARGB_8888)
  fun recycle() = Unit

  fun compress(format: CompressFormat, quality: Int, to: OutputStream): Boolean {
    to.write("$format $quality ${color.toUInt().toString(16)}".toByteArray())
    return true
  }

  internal fun drawUnder(ground: Int) {
    check(isMutable)
    if (color == 0) color = ground
  }

  enum class Config { ARGB_8888 }

  enum class CompressFormat { JPEG }
}

class Canvas(private val picture: Bitmap) {
  fun drawColor(color: Int, mode: PorterDuff.Mode) {
    check(mode == PorterDuff.Mode.DST_OVER)
    picture.drawUnder(color)
  }
}

object Color {
  const val WHITE = -1
}

object PorterDuff {
  enum class Mode { DST_OVER }
}

class Rect {
  var left = 0
  var right = 0
  var bottom = 0
  fun width() = right - left
}

class Insets(val bottom: Int)
