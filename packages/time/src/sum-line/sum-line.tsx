import './sum-line.css';
import type { ReactNode } from 'react';

interface SumLineProps {
  label: ReactNode;
  autoId?: string;
  children: ReactNode;
}

/** A line below fields with their total. */
export const SumLine = ({ label, autoId, children }: SumLineProps) => (
  <p className="time-sum" data-vndlautoid={autoId} aria-live="polite">
    <span>{label}</span>
    <strong>{children}</strong>
  </p>
);
