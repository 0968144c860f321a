import android.app.Activity
import android.app.Application
import android.content.ContentResolver
import android.content.Intent
import android.content.pm.PackageManager
import android.graphics.Bitmap
import android.view.View
import com.facebook.react.bridge.ReactContext
import com.facebook.react.modules.network.OkHttpClientProvider
import com.kestavia.device.DeviceModule
import com.kestavia.device.DevicePackage
import expo.modules.kotlin.Answer
import expo.modules.kotlin.AppContext
import expo.modules.kotlin.sharedobjects.SharedRef
import java.io.File
import java.net.URI
import java.util.concurrent.ExecutionException
import java.util.concurrent.TimeUnit
import kotlin.io.path.createTempDirectory
import kotlin.test.assertEquals
import kotlin.test.assertFailsWith
import kotlin.test.assertNull
import org.junit.Test

class DeviceTest {
  private val cache = createTempDirectory().toFile()
  private val window = View()
  private val context = object : ReactContext() {
    override val packageName = "com.kestavia.app"
    override val cacheDir = cache
    override val packageManager get(): PackageManager = throw NotImplementedError()
    override val contentResolver = ContentResolver { address ->
      if (address.text == "content://gone") null else address.text.byteInputStream()
    }
    override fun startActivity(intent: Intent) = Unit
  }
  private val module = DeviceModule().apply { appContext = AppContext(context, Activity(window)) }
  private val functions = module.definition().functions

  @Test
  fun `a document is copied whole under its own name, or leaves nothing behind`() {
    val copy = ask("copyDocument", "content://1", "[真题]|数学 1.pdf")
    val file = File(URI.create("$copy"))
    assertEquals("[真题]|数学 1.pdf" to "content://1", file.name to file.readText())

    assertFailsWith<ExecutionException> { ask("copyDocument", "content://gone", "gone.pdf") }
    assertEquals(listOf(file), cache.walk().filter { it.isFile }.toList())
    assertEquals(1, File(cache, "documents").list()?.size)
  }

  @Test
  fun `a picture is laid on white only where it is transparent`() {
    val saved = ask("saveOnWhite", SharedRef(Bitmap(0)), 80)
    assertEquals("JPEG 80 ffffffff", File(URI.create("$saved")).readText())
    assertNull(ask("saveOnWhite", SharedRef(Bitmap(0x123456)), 80))
  }

  @Test
  fun `an open keyboard that changes its height tells so, once`() {
    repeat(2) { functions.getValue("OnActivityEntersForeground")(null) }
    for (height in listOf(0, 900, 900, 1100, 1100, 800, 0, 900)) {
      window.keyboard = height
      window.viewTreeObserver.layOut()
    }
    val told = context.events.map { (name, event) -> name to ((event as Map<*, *>)["endCoordinates"] as Map<*, *>) }
    assertEquals(listOf("keyboardDidShow" to 500.0, "keyboardDidShow" to 350.0), told.map { it.first to it.second["height"] })
    assertEquals(mapOf("screenX" to 0.0, "screenY" to 650.0, "width" to 540.0, "height" to 500.0), told.first().second)
  }

  @Test
  fun `the network's lines are asked whether they are alive`() {
    DevicePackage().createApplicationLifecycleListeners(context).forEach { it.onCreate(Application()) }
    assertEquals(20_000, OkHttpClientProvider.createClient().pingIntervalMillis)
  }

  private fun ask(name: String, vararg arguments: Any): Any? =
    (functions.getValue(name)(arguments.asList()) as Answer).get(5, TimeUnit.SECONDS)
}
