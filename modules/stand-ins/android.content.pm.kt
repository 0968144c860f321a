package android.content.pm

abstract class PackageManager {
  abstract fun getPackageInfo(packageName: String, flags: Int): PackageInfo
  abstract fun getPackageArchiveInfo(path: String, flags: Int): PackageInfo?

  companion object {
    const val GET_SIGNATURES = 64
  }
}

class PackageInfo(@JvmField var packageName: String, @JvmField var signatures: Array<Signature>?)

data class Signature(val text: String)
