import './sum-foot.css';
import type { ReactNode } from 'react';
import { ids } from './ids';

interface SumFootProps {
  label: string;
  sum: ReactNode;
  /** Messages about the last action. They are always visible, too. */
  notices?: ReactNode;
  /** The buttons for the next step. Missing if they are below the footer. */
  children?: ReactNode;
}

/**
 * Shows the total of a step and its buttons. The footer stays visible while the user scrolls a long
 * list.
 */
export const SumFoot = ({ label, sum, notices, children }: SumFootProps) => (
  <footer className="retirement-sum zrt-container">
    {notices && <div className="retirement-sum-notices">{notices}</div>}
    <p data-testid={ids.SUM}>
      {label} <strong>{sum}</strong>
    </p>
    {children}
  </footer>
);
