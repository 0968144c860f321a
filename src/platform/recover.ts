/** Gives a broken screen another try. */
export const recover = (showAgain: () => Promise<void>) => void showAgain();
