import './key-figures.css';
import { useText } from '@vandrel/framework/locale';
import type { ReactNode } from 'react';
import type { Key as EntryKey } from '../pay-entry/texts/en';
import type { Key as ReviewKey } from '../review/texts/en';

/** The most important figures of a payroll, in a row above the rest of the page. */
export const KeyFigures = ({ children }: { children: ReactNode }) => <dl className="payroll-key-figures">{children}</dl>;

interface KeyFigureProps {
  label: EntryKey | ReviewKey;
  isUrgent?: boolean;
  /** Left out where there is little room. */
  isMinor?: boolean;
  /** Without a figure, a dash. */
  children: ReactNode;
}

export function KeyFigure({ label, isUrgent, isMinor, children }: KeyFigureProps) {
  const text = useText<EntryKey | ReviewKey>();
  return (
    <div data-urgent={isUrgent || undefined} data-minor={isMinor}>
      <dt>{text(label)}</dt>
      <dd>{children ?? '–'}</dd>
    </div>
  );
}
