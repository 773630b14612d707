import './sum-line.css';
import type { ReactNode } from 'react';

interface SumLineProps {
  label: ReactNode;
  autoId?: string;
  children: ReactNode;
}

/** Below fields: what follows from what is typed in them. */
export const SumLine = ({ label, autoId, children }: SumLineProps) => (
  <p className="time-sum" data-vndlautoid={autoId} aria-live="polite">
    <span>{label}</span>
    <strong>{children}</strong>
  </p>
);
