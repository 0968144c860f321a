import type { ReactNode } from 'react';

/** Where youth mode will watch over every screen below it. */
export const YouthGuard = ({ children }: { children: ReactNode }) => children;
