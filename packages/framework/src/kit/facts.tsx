import './facts.css';
import type { ReactNode } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { Phrase } from '../messages/phrase';
import { type KitProps, outerProps } from './kit-props';

export interface FactsProps extends KitProps {
  /** For figures, which stand below one another. Texts begin beside their names. */
  align?: 'end';
}

/** What is known of something, line by line. For the main figures of a page there is `KeyFigures`. */
export const Facts = ({ align, children, ...outer }: FactsProps) => (
  <dl {...outerProps('qel-facts', outer)} data-align={align}>
    {children}
  </dl>
);

export interface FactProps {
  /** A key or a ready text. */
  label: string;
  /** For tests and automation. */
  labelId?: string;
  /** The sum of those above. */
  isTotal?: boolean;
  /** Without anything to say, its line is left out. */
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
