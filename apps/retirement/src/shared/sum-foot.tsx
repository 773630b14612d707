import './sum-foot.css';
import type { ReactNode } from 'react';
import { ids } from './ids';

interface SumFootProps {
  label: string;
  sum: ReactNode;
  /** What has become of the last press: in sight, too. */
  notices?: ReactNode;
  /** The buttons that lead on, unless they stand below it. */
  children?: ReactNode;
}

/** What a step comes to, and the way on: always in sight, however long its list is. */
export const SumFoot = ({ label, sum, notices, children }: SumFootProps) => (
  <footer className="retirement-sum zrt-container">
    {notices && <div className="retirement-sum-notices">{notices}</div>}
    <p data-testid={ids.SUM}>
      {label} <strong>{sum}</strong>
    </p>
    {children}
  </footer>
);
