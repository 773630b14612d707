import './key-figures.css';
import type { ReactNode } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { Phrase } from '../messages/phrase';

/** The most important numbers of a page, in a row above the other content. */
export const KeyFigures = ({ children }: { children: ReactNode }) => (
  <dl className="qel-key-figures">{children}</dl>
);

interface KeyFigureProps {
  /** A text key, or the text itself. */
  label: string;
  isUrgent?: boolean;
  /** True if the number can be hidden on small screens. */
  isMinor?: boolean;
  labelId?: string;
  /** If it is empty, a dash is shown. */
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
