import type { InFrontProps } from './inFront';

export const InFront = ({ isInFront, children }: InFrontProps) => (
  <div inert={!isInFront} style={{ display: 'contents' }}>
    {children}
  </div>
);
