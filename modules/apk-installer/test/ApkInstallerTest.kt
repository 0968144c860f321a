import android.content.Context
import android.content.Intent
import android.content.pm.PackageInfo
import android.content.pm.PackageManager
import android.content.pm.Signature
import android.net.Uri
import com.kestavia.installer.ApkInstallerModule
import expo.modules.kotlin.AppContext
import expo.modules.kotlin.exception.CodedException
import java.io.File
import kotlin.io.path.createTempDirectory
import kotlin.test.assertEquals
import kotlin.test.assertFailsWith
import kotlin.test.assertFalse
import org.junit.Test

private const val OWN_NAME = "com.kestavia.app"

/** A package is a file with its name and its signers here. */
class ApkInstallerTest {
  private val cache = createTempDirectory().toFile()
  private var download = File(cache, "download.apk")
  private val opened = mutableListOf<Intent>()

  @Test
  fun `hands the package that it checked to the system, whatever takes the place of the download`() {
    install("$OWN_NAME ours")
    val shared = File(cache, "updates").listFiles()!!.single()
    assertEquals("$OWN_NAME ours", shared.readText())

    val intent = opened.single()
    assertEquals(Uri("content://$OWN_NAME.updates/${shared.name}"), intent.data)
    assertEquals("application/vnd.android.package-archive", intent.type)
    assertEquals(Intent.FLAG_GRANT_READ_URI_PERMISSION, intent.flags and Intent.FLAG_GRANT_READ_URI_PERMISSION)
  }

  @Test
  fun `takes a package from a drive from which it can't be moved`() {
    val otherDrive = File("/dev/shm").takeIf { it.isDirectory } ?: return
    download = File.createTempFile("download", ".apk", otherDrive)
    install("$OWN_NAME ours")
    assertEquals(1, opened.size)
    download.delete()
  }

  @Test
  fun `opens no package that is broken or not ours, and says which`() {
    val refusals = mapOf(
      "" to "ERR_BROKEN_PACKAGE",
      "com.example.other ours" to "ERR_FOREIGN_PACKAGE",
      "$OWN_NAME theirs" to "ERR_FOREIGN_PACKAGE",
      "$OWN_NAME ours theirs" to "ERR_FOREIGN_PACKAGE",
      OWN_NAME to "ERR_FOREIGN_PACKAGE",
    )
    for ((offered, code) in refusals) {
      assertEquals(code, assertFailsWith<CodedException> { install(offered) }.code)
    }
    assertEquals(emptyList(), opened)
  }

  @Test
  fun `says when the installer does not open`() {
    val failure = assertFailsWith<CodedException> { install("$OWN_NAME ours") { throw SecurityException() } }
    assertEquals("ERR_INSTALLER_NOT_OPENED", failure.code)
  }

  private fun install(offered: String, open: (Intent) -> Unit = { opened += it }) {
    download.writeText(offered)
    val module = ApkInstallerModule()
    module.appContext = AppContext(object : Context() {
      override val packageName = OWN_NAME
      override val cacheDir = cache
      override val packageManager = Packages()
      override fun startActivity(intent: Intent) = open(intent)
    })
    module.definition().functions.getValue("installApk")(download.path)
  }

  private inner class Packages : PackageManager() {
    override fun getPackageInfo(packageName: String, flags: Int) = packageOf("$OWN_NAME ours")

    override fun getPackageArchiveInfo(path: String, flags: Int): PackageInfo? {
      val content = File(path).readText()
      assertFalse(download.exists(), "Two packages would fill a small phone")
      download.writeText("$OWN_NAME theirs")
      return if (content.isEmpty()) null else packageOf(content)
    }

    private fun packageOf(content: String): PackageInfo {
      val words = content.split(" ")
      return PackageInfo(words.first(), words.drop(1).map(::Signature).toTypedArray())
    }
  }
}
