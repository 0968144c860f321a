package expo.modules.kotlin.modules

import expo.modules.kotlin.Answer
import expo.modules.kotlin.AppContext
import expo.modules.kotlin.Promise
import java.util.concurrent.LinkedBlockingQueue

abstract class Module {
  lateinit var appContext: AppContext
  abstract fun definition(): ModuleDefinitionData

  /** What the app was told, for tests to read. */
  val events = LinkedBlockingQueue<Pair<String, Map<String, Any?>>>()

  fun sendEvent(name: String, body: Map<String, Any?>) {
    events += name to body
  }
}

/** What a module tells about itself; tests call its functions by name. */
class ModuleDefinitionData {
  var name = ""
  val functions = mutableMapOf<String, (Any?) -> Any?>()

  fun Name(name: String) {
    this.name = name
  }

  fun Events(vararg names: String) = names.forEach { check(it.isNotEmpty()) }

  fun OnDestroy(body: () -> Unit) {
    functions["OnDestroy"] = { body() }
  }

  fun OnActivityEntersForeground(body: () -> Unit) {
    functions["OnActivityEntersForeground"] = { body() }
  }

  @JvmName("AsyncFunctionWithoutArgument")
  fun AsyncFunction(name: String, body: () -> Any?) {
    functions[name] = { body() }
  }

  inline fun <reified Argument> AsyncFunction(name: String, crossinline body: (Argument) -> Any?) {
    functions[name] = { body(it as Argument) }
  }

  /** Is called with a list, and gives an `Answer`. */
  inline fun <reified First, reified Second> AsyncFunction(
    name: String,
    crossinline body: (First, Second, Promise) -> Any?,
  ) {
    functions[name] = { arguments ->
      val (first, second) = arguments as List<*>
      Answer().also { body(first as First, second as Second, it) }
    }
  }
}

fun ModuleDefinition(build: ModuleDefinitionData.() -> Unit) = ModuleDefinitionData().apply(build)
