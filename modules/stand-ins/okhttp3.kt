package okhttp3

import java.util.concurrent.TimeUnit

class OkHttpClient(val pingIntervalMillis: Long) {
  class Builder {
    private var pingInterval = 0L
    fun pingInterval(interval: Long, unit: TimeUnit) = apply { pingInterval = unit.toMillis(interval) }
    fun build() = OkHttpClient(pingInterval)
  }
}
