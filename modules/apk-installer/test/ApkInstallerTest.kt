import android.content.Context
import android.content.Intent
import android.content.pm.PackageInfo
import android.content.pm.PackageManager
import android.content.pm.Signature
import android.net.Uri
import com.kestavia.installer.ApkInstallerModule
import expo.modules.kotlin.AppContext
import expo.modules.kotlin.exception.CodedException
import kotlin.test.assertEquals
import kotlin.test.assertFailsWith
import org.junit.Test

private const val OWN_NAME = "com.kestavia.app"

class ApkInstallerTest {
  private val ownInfo = signedPackage(OWN_NAME, "ours")
  private val opened = mutableListOf<Intent>()

  @Test
  fun `hands an update of this app to the system`() {
    install(signedPackage(OWN_NAME, "ours"))
    val intent = opened.single()
    assertEquals(Uri("content://$OWN_NAME.updates/update.apk"), intent.data)
    assertEquals("application/vnd.android.package-archive", intent.type)
    assertEquals(Intent.FLAG_GRANT_READ_URI_PERMISSION, intent.flags and Intent.FLAG_GRANT_READ_URI_PERMISSION)
  }

  @Test
  fun `opens no package that is broken or not ours, and says which`() {
    val refusals = listOf(
      null to "ERR_BROKEN_PACKAGE",
      signedPackage("com.example.other", "ours") to "ERR_FOREIGN_PACKAGE",
      signedPackage(OWN_NAME, "theirs") to "ERR_FOREIGN_PACKAGE",
      signedPackage(OWN_NAME, "ours", "theirs") to "ERR_FOREIGN_PACKAGE",
      PackageInfo(OWN_NAME, null) to "ERR_FOREIGN_PACKAGE",
    )
    for ((offered, code) in refusals) {
      assertEquals(code, assertFailsWith<CodedException> { install(offered) }.code)
    }
    assertEquals(emptyList(), opened)
  }

  @Test
  fun `says when the installer does not open`() {
    val failure = assertFailsWith<CodedException> {
      install(signedPackage(OWN_NAME, "ours")) { throw SecurityException() }
    }
    assertEquals("ERR_INSTALLER_NOT_OPENED", failure.code)
  }

  /** Installs from a file in which the system finds this package. */
  private fun install(offered: PackageInfo?, open: (Intent) -> Unit = { opened += it }) {
    val module = ApkInstallerModule()
    module.appContext = AppContext(object : Context() {
      override val packageName = OWN_NAME
      override val packageManager = object : PackageManager() {
        override fun getPackageInfo(packageName: String, flags: Int) = ownInfo
        override fun getPackageArchiveInfo(path: String, flags: Int) = offered
      }
      override fun startActivity(intent: Intent) = open(intent)
    })
    module.definition().functions.getValue("installApk")("/data/update.apk")
  }

  private fun signedPackage(name: String, vararg signers: String) =
    PackageInfo(name, signers.map(::Signature).toTypedArray())
}
