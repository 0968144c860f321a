@file:JvmName("TestRunner")

package org.junit

import java.lang.reflect.InvocationTargetException

annotation class Test

/** Runs the tests of the named classes, and prints a line for each. */
fun main(vararg classNames: String) {
  for (tests in classNames.map { Class.forName(it) }) {
    for (test in tests.methods.filter { it.isAnnotationPresent(Test::class.java) }) {
      try {
        test.invoke(tests.getDeclaredConstructor().newInstance())
        println("passed: ${test.name}")
      } catch (failure: InvocationTargetException) {
        println("failed: ${test.name}\n${failure.targetException.stackTraceToString()}")
      }
    }
  }
}
