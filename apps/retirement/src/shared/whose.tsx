import './whose.css';
import { initials, lastNameFirst } from '@vandrel/core/person-name';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import type { ReactNode } from 'react';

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
