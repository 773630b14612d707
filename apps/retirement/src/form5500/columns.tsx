import type { CSSProperties, ReactNode } from 'react';

/** Shows its content in columns, or in one column on narrow screens. */
export const Columns = ({ count, children }: { count: number; children: ReactNode }) => (
  <div className="form5500-columns" style={{ '--columns': count } as CSSProperties}>
    {children}
  </div>
);
