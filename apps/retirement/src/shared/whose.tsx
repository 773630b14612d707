import './whose.css';
import { initials, lastNameFirst } from '@vandrel/core/person-name';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import type { ComponentType, ReactNode } from 'react';

interface WhoseProps {
  firstName?: string | undefined;
  lastName?: string | undefined;
  /** Below the name. */
  children?: ReactNode;
}

/** Whom a row is about. */
export const Whose = ({ firstName, lastName, children }: WhoseProps) => (
  <span className="retirement-whose">
    <QelAvatar size="small" initials={firstName && lastName && initials(firstName, lastName)} />
    <span>
      <span className="qel-list-name">{lastNameFirst(lastName, firstName) || '--'}</span>
      <small>{children}</small>
    </span>
  </span>
);

type Named = Pick<WhoseProps, 'firstName' | 'lastName'>;

/** The column of a list that tells whom a row is about; `draw` shows a `Whose`. */
export const nameColumn = <Row extends Named>(text: string, draw: ComponentType<{ row: Row }>) =>
  ({ text, sort: 'asc', search: true, draw, value: ({ lastName, firstName }: Row) => lastNameFirst(lastName, firstName) }) as const;
