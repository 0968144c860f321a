package com.kestavia.device

import android.app.Application
import android.content.Context
import com.facebook.react.modules.network.OkHttpClientProvider
import expo.modules.core.interfaces.ApplicationLifecycleListener
import expo.modules.core.interfaces.Package
import java.util.concurrent.TimeUnit

/**
 * Has the network's client ask every line, sockets too, whether it is still alive. Otherwise requests go out on one that
 * died while the phone slept, and find no answer for up to a quarter of an hour. The app begins with this, since clients
 * that are there already stay as they are.
 */
class DevicePackage : Package {
  override fun createApplicationLifecycleListeners(context: Context?): List<ApplicationLifecycleListener> =
    listOf(object : ApplicationLifecycleListener {
      override fun onCreate(application: Application?) {
        OkHttpClientProvider.setOkHttpClientFactory {
          OkHttpClientProvider.createClientBuilder().pingInterval(20, TimeUnit.SECONDS).build()
        }
      }
    })
}
