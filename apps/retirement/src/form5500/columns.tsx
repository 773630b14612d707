import type { CSSProperties, ReactNode } from 'react';

/** One below the other where there is no room. */
export const Columns = ({ count, children }: { count: number; children: ReactNode }) => (
  <div className="form5500-columns" style={{ '--columns': count } as CSSProperties}>
    {children}
  </div>
);
