import './key-figures.css';
import type { ReactNode } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { Phrase } from '../messages/phrase';

/** The most important figures of a page, in a row above the rest of it. */
export const KeyFigures = ({ children }: { children: ReactNode }) => <dl className="qel-key-figures">{children}</dl>;

interface KeyFigureProps {
  /** A key or a ready text. */
  label: string;
  isUrgent?: boolean;
  /** Left out where there is little room. */
  isMinor?: boolean;
  /** For tests and automation: where its label stands. */
  labelId?: string;
  /** Without a figure, a dash. */
  children: ReactNode;
}

export const KeyFigure = ({ label, isUrgent, isMinor, labelId, children }: KeyFigureProps) => (
  <div data-urgent={isUrgent || undefined} data-minor={isMinor}>
    <dt {...autoIdProps(labelId)}>
      <Phrase text={label} />
    </dt>
    <dd>{children === false ? '–' : (children ?? '–')}</dd>
  </div>
);
