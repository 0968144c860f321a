package android.app

import android.view.View

class Application

class Activity(decorView: View) {
  val window = Window(decorView)
}

class Window(val decorView: View)
