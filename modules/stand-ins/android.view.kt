package android.view

import android.graphics.Insets
import android.graphics.Rect

/** A window of 1080 by 2400 pixels, with a bar of 100 below and a keyboard of any height. */
class View {
  var keyboard = 0
  val viewTreeObserver = ViewTreeObserver()
  val rootWindowInsets: WindowInsets? get() = WindowInsets(keyboard)

  fun post(action: Runnable): Boolean {
    action.run()
    return true
  }

  fun getWindowVisibleDisplayFrame(frame: Rect) {
    frame.right = 1080
    frame.bottom = 2400 - maxOf(100, keyboard)
  }
}

class ViewTreeObserver {
  private val listeners = mutableListOf<OnGlobalLayoutListener>()

  fun addOnGlobalLayoutListener(listener: OnGlobalLayoutListener) {
    listeners += listener
  }

  fun removeOnGlobalLayoutListener(listener: OnGlobalLayoutListener) {
    listeners -= listener
  }

  fun layOut() = listeners.forEach { it.onGlobalLayout() }

  fun interface OnGlobalLayoutListener {
    fun onGlobalLayout()
  }
}

class WindowInsets(private val keyboard: Int) {
  fun isVisible(type: Int) = type == Type.ime() && keyboard > 0
  fun getInsets(type: Int) = Insets(if (type == Type.ime()) keyboard else 100)

  object Type {
    fun ime() = 8
    fun systemBars() = 7
  }
}
