package com.facebook.react.uimanager

object PixelUtil {
  fun toDIPFromPixel(value: Float) = value / 2
}
