package com.facebook.react.modules.network

import okhttp3.OkHttpClient

fun interface OkHttpClientFactory {
  fun createNewNetworkModuleClient(): OkHttpClient
}

object OkHttpClientProvider {
  private var factory: OkHttpClientFactory? = null

  fun setOkHttpClientFactory(factory: OkHttpClientFactory?) {
    this.factory = factory
  }

  fun createClientBuilder() = OkHttpClient.Builder()
  fun createClient() = factory?.createNewNetworkModuleClient() ?: createClientBuilder().build()
}
