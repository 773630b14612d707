import './row-card.css';
import { Facts } from '@vandrel/framework/kit/facts';
import type { ReactNode } from 'react';

export interface RowCardProps {
  /** The name of the person or thing in this row. */
  name: ReactNode;
  /** The details, each as a `Fact`. */
  children: ReactNode;
  /** Shown below the details. */
  more?: ReactNode;
  /** Buttons, shown next to the rest. */
  actions?: ReactNode;
}

/** A row of a list as a card, for narrow screens. */
export const RowCard = ({ name, children, more, actions }: RowCardProps) => (
  <div className="retirement-row">
    <div className="retirement-row-card">
      {name}
      <Facts>{children}</Facts>
      {more}
    </div>
    {actions}
  </div>
);
