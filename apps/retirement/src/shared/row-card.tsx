import './row-card.css';
import { Facts } from '@vandrel/framework/kit/facts';
import type { ReactNode } from 'react';

export interface RowCardProps {
  /** Of whom or what the row is about. */
  name: ReactNode;
  /** What is known of it: each a `Fact`. */
  children: ReactNode;
  /** Below that. */
  more?: ReactNode;
  /** What can be done with it, beside the rest. */
  actions?: ReactNode;
}

/** A row of a list where there is no room for a table. */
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
