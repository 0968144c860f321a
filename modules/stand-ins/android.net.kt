package android.net

data class Uri(val text: String)
