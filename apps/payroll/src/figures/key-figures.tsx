import './key-figures.css';
import { useText } from '@vandrel/framework/locale';
import type { ReactNode } from 'react';
import type { Key as EntryKey } from '../pay-entry/texts/en';
import type { Key as ReviewKey } from '../review/texts/en';

/** The whole payroll at a glance, above everything else about it. */
export const KeyFigures = ({ children }: { children: ReactNode }) => <dl className="payroll-key-figures">{children}</dl>;

interface KeyFigureProps {
  label: EntryKey | ReviewKey;
  isUrgent?: boolean;
  /** Left out where there is little room. */
  isMinor?: boolean;
  /** None while it is not known. */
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
