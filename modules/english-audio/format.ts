/**
 * The sound of a call, the same in both directions: plain samples of 16 bits, the lower byte first, on one channel. A
 * frame of the socket holds whole samples and nothing else. The app sends 40 milliseconds in each; the server's may
 * have any length. Whoever runs the server has to agree with this; `CallSound.kt` says the same for phones.
 */
export const callSound = { samplesPerSecond: 16_000, samplesPerChunk: 640 } as const;
