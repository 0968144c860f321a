package com.kestavia.device

import android.graphics.Rect
import android.os.Build
import android.view.View
import android.view.ViewTreeObserver
import android.view.WindowInsets
import com.facebook.react.bridge.Arguments
import com.facebook.react.bridge.ReactContext
import com.facebook.react.uimanager.PixelUtil
import expo.modules.kotlin.AppContext

/**
 * Tells when the open keyboard becomes higher or lower, as for emoji or handwriting. From Android 11 on, React Native
 * tells only when it comes and goes. What is told here is worked out and worded as in its `ReactRootView`.
 */
internal class KeyboardWatch(private val appContext: () -> AppContext) : ViewTreeObserver.OnGlobalLayoutListener {
  /** In pixels, without the system's bar; null while the keyboard is closed. */
  private var lastHeight: Int? = null

  private val window: View?
    get() = appContext().currentActivity?.window?.decorView

  /** Each window is watched once, however often the app comes to the front. */
  fun begin() {
    if (Build.VERSION.SDK_INT < Build.VERSION_CODES.R) return
    val window = window ?: return
    window.post {
      window.viewTreeObserver.removeOnGlobalLayoutListener(this)
      window.viewTreeObserver.addOnGlobalLayoutListener(this)
    }
  }

  override fun onGlobalLayout() {
    val window = window ?: return
    val insets = window.rootWindowInsets ?: return
    val before = lastHeight
    val height = if (insets.isVisible(WindowInsets.Type.ime())) heightIn(insets) else null
    lastHeight = height
    if (before != null && height != null && before != height) tell(window, height)
  }

  private fun heightIn(insets: WindowInsets) =
    insets.getInsets(WindowInsets.Type.ime()).bottom - insets.getInsets(WindowInsets.Type.systemBars()).bottom

  private fun tell(window: View, height: Int) {
    val visible = Rect()
    window.getWindowVisibleDisplayFrame(visible)
    val place = mapOf(
      "screenX" to inPoints(visible.left),
      "screenY" to inPoints(visible.bottom),
      "width" to inPoints(visible.width()),
      "height" to inPoints(height),
    )
    val event = mapOf("endCoordinates" to place, "easing" to "keyboard", "duration" to 0)
    (appContext().reactContext as? ReactContext)?.emitDeviceEvent("keyboardDidShow", Arguments.makeNativeMap(event))
  }
}

private fun inPoints(pixels: Int) = PixelUtil.toDIPFromPixel(pixels.toFloat()).toDouble()
