package expo.modules.kotlin

import android.app.Activity
import android.content.Context
import expo.modules.kotlin.exception.CodedException
import java.util.concurrent.CompletableFuture

class AppContext(val reactContext: Context?, val currentActivity: Activity? = null)

interface Promise {
  fun resolve(value: Any?)
  fun reject(code: String?, message: String?, cause: Throwable?)
}

/** A promise that tests can wait for. */
class Answer : CompletableFuture<Any?>(), Promise {
  override fun resolve(value: Any?) {
    complete(value)
  }

  override fun reject(code: String?, message: String?, cause: Throwable?) {
    completeExceptionally(CodedException("$code", message, cause))
  }
}
