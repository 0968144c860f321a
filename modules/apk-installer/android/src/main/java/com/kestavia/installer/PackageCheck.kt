package com.kestavia.installer

import android.content.Context
import android.content.pm.PackageInfo
import android.content.pm.PackageManager
import expo.modules.kotlin.exception.CodedException

/** Fails unless the file is a whole package of the very app that runs, signed by the same hand. */
// The newer way to ask for signers leaves out those of files on Android 9 and 10.
@Suppress("DEPRECATION")
internal fun requireOwnPackage(context: Context, path: String) {
  val offered = context.packageManager.getPackageArchiveInfo(path, PackageManager.GET_SIGNATURES)
    ?: throw CodedException("ERR_BROKEN_PACKAGE", "The file is no whole Android package", null)
  val own = context.packageManager.getPackageInfo(context.packageName, PackageManager.GET_SIGNATURES)

  val signers = signersOf(offered)
  if (offered.packageName != own.packageName || signers.isEmpty() || signers != signersOf(own)) {
    throw CodedException("ERR_FOREIGN_PACKAGE", "The package is another app's, or signed by someone else", null)
  }
}

@Suppress("DEPRECATION")
private fun signersOf(info: PackageInfo) = info.signatures.orEmpty().toSet()
