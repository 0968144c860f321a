import type { ReactNode } from 'react';

export interface InFrontProps {
  isInFront: boolean;
  children: ReactNode;
}

/** Keeps keys away from a screen that lies behind others. Phones do so by themselves. */
export const InFront = ({ children }: InFrontProps) => children;
