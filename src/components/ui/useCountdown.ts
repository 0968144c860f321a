import { useEffect, useState } from 'react';

/**
 * Counts seconds down to 0: `const [secondsLeft, startCountdown] = useCountdown()`. It goes by the clock, so it is
 * right also after the app has slept.
 */
export function useCountdown(): [secondsLeft: number, start: (seconds: number) => void] {
  const [secondsLeft, setSecondsLeft] = useState(0);
  const [end, setEnd] = useState(0);

  useEffect(() => {
    if (!end) return;
    const timer = setInterval(() => {
      const left = Math.max(0, Math.round((end - Date.now()) / 1000));
      setSecondsLeft(left);
      if (left === 0) clearInterval(timer);
    }, 1000);
    return () => clearInterval(timer);
  }, [end]);

  return [
    secondsLeft,
    (seconds) => {
      setSecondsLeft(Math.ceil(seconds));
      setEnd(Date.now() + seconds * 1000);
    },
  ];
}
