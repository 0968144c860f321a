package expo.modules.kotlin.modules

import expo.modules.kotlin.AppContext

abstract class Module {
  lateinit var appContext: AppContext
  abstract fun definition(): ModuleDefinitionData
}

/** What a module tells about itself; tests call its functions by name. */
class ModuleDefinitionData {
  var name = ""
  val functions = mutableMapOf<String, (Any?) -> Any?>()

  fun Name(name: String) {
    this.name = name
  }

  inline fun <reified Argument> AsyncFunction(name: String, crossinline body: (Argument) -> Any?) {
    functions[name] = { body(it as Argument) }
  }
}

fun ModuleDefinition(build: ModuleDefinitionData.() -> Unit) = ModuleDefinitionData().apply(build)
