package com.kestavia.englishaudio

/** A reply begins this late, so that none of its later pieces comes too late. */
private const val RESERVE_MILLISECONDS = 100

/** What is still to be played. It is filled from one thread and emptied by another. */
internal class ReplyQueue {
  private val pieces = ArrayDeque<ByteArray>()
  private var used = 0
  private var silence = CallSound.bytesOf(RESERVE_MILLISECONDS)

  @Synchronized
  fun add(sound: ByteArray) {
    if (sound.isNotEmpty()) pieces.addLast(sound)
  }

  @Synchronized
  fun clear() {
    pieces.clear()
    beginAnew()
  }

  /** Fills `frame` with what comes next, and with silence where nothing does. */
  @Synchronized
  fun fill(frame: ByteArray) {
    frame.fill(0)
    if (pieces.isNotEmpty() && silence > 0) {
      silence -= frame.size
      return
    }
    var filled = 0
    while (filled < frame.size) {
      val piece = pieces.firstOrNull() ?: break
      val count = minOf(frame.size - filled, piece.size - used)
      piece.copyInto(frame, filled, used, used + count)
      filled += count
      used += count
      if (used == piece.size) {
        pieces.removeFirst()
        used = 0
      }
    }
    if (pieces.isEmpty()) beginAnew()
  }

  private fun beginAnew() {
    used = 0
    silence = CallSound.bytesOf(RESERVE_MILLISECONDS)
  }
}
