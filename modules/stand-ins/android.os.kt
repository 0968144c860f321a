package android.os

object Build {
  object VERSION {
    var SDK_INT = 35
  }

  object VERSION_CODES {
    const val R = 30
    const val S = 31
  }
}
