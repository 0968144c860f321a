package com.kestavia.device

import android.content.Context
import android.graphics.Bitmap
import android.graphics.Canvas
import android.graphics.Color
import android.graphics.PorterDuff
import android.net.Uri
import java.io.File
import java.io.IOException
import java.util.UUID

internal fun copyDocument(context: Context, address: Uri, name: String): File {
  val folder = File(context.cacheDir, "documents/${UUID.randomUUID()}")
  folder.mkdirs()
  try {
    val document = context.contentResolver.openInputStream(address) ?: throw IOException("Nothing is at $address")
    val copy = File(folder, name)
    document.use { from -> copy.outputStream().use { to -> from.copyTo(to) } }
    return copy
  } catch (failure: Throwable) {
    folder.deleteRecursively()
    throw failure
  }
}

/** JPEGs know no transparency, and would show it black. */
internal fun saveOnWhite(context: Context, picture: Bitmap, quality: Int): File {
  // The picture itself may lie where nothing can be drawn.
  val sheet = picture.copy(Bitmap.Config.ARGB_8888, true) ?: throw IOException("There is no memory for the picture")
  Canvas(sheet).drawColor(Color.WHITE, PorterDuff.Mode.DST_OVER)
  val file = File.createTempFile("picture", ".jpg", context.cacheDir)
  val isSaved = file.outputStream().use { sheet.compress(Bitmap.CompressFormat.JPEG, quality, it) }
  sheet.recycle()
  if (!isSaved) throw IOException("The picture can't be encoded")
  return file
}
