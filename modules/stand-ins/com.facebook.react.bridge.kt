package com.facebook.react.bridge

import android.content.Context

abstract class ReactContext : Context() {
  /** What the app was told, for tests to read. */
  val events = mutableListOf<Pair<String, Any?>>()

  fun emitDeviceEvent(name: String, body: Any?) {
    events += name to body
  }
}

object Arguments {
  fun makeNativeMap(map: Map<String, Any?>): Any = map
}
