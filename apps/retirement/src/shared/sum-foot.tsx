import './sum-foot.css';
import type { ReactNode } from 'react';
import { ids } from './ids';

interface SumFootProps {
  label: string;
  sum: ReactNode;
  /** The buttons that lead on. */
  children: ReactNode;
}

/** What a step comes to, and the way on: always in sight, however long its list is. */
export const SumFoot = ({ label, sum, children }: SumFootProps) => (
  <footer className="retirement-sum zrt-container">
    <p data-testid={ids.SUM}>
      {label} <strong>{sum}</strong>
    </p>
    {children}
  </footer>
);
