package com.kestavia.englishaudio

/**
 * The sound of a call, the same in both directions: plain samples of 16 bits, the lower byte first, on one channel.
 * `format.ts` says the same for browsers and the server.
 */
internal object CallSound {
  const val SAMPLES_PER_SECOND = 16_000
  private const val BYTES_PER_SAMPLE = 2

  /** What is captured leaves in pieces of 40 milliseconds. */
  val capturedBytes = bytesOf(40)

  /** What is played is handed to the loudspeaker in pieces of 10 milliseconds. */
  val playedBytes = bytesOf(10)

  fun bytesOf(milliseconds: Int) = SAMPLES_PER_SECOND * BYTES_PER_SAMPLE * milliseconds / 1000
}
