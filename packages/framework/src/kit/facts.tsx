import './facts.css';
import type { ReactNode } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { Phrase } from '../messages/phrase';
import { type KitProps, outerProps } from './kit-props';

export interface FactsProps extends KitProps {
  /**
   * Use it for numbers, so that they line up below one another. Texts begin right beside their
   * labels.
   */
  align?: 'end';
}

/** A list of labels with their values. Use `KeyFigures` for the main numbers of a page. */
export const Facts = ({ align, children, ...outer }: FactsProps) => (
  <dl {...outerProps('qel-facts', outer)} data-align={align}>
    {children}
  </dl>
);

export interface FactProps {
  /** A text key, or the text itself. */
  label: string;
  labelId?: string;
  isTotal?: boolean;
  /** If it is empty, the whole line is left out. */
  children: ReactNode;
}

export const Fact = ({ label, labelId, isTotal, children }: FactProps) =>
  (children || children === 0) && (
    <div data-total={isTotal || undefined}>
      <dt {...autoIdProps(labelId)}>
        <Phrase text={label} />
      </dt>
      <dd>{children}</dd>
    </div>
  );
