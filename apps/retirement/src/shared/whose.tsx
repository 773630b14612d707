import './whose.css';
import { initials, lastNameFirst } from '@vandrel/core/person-name';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { useText } from '@vandrel/framework/locale';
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

type Named = Pick<WhoseProps, 'firstName' | 'lastName'>;

/** The same of a row that has their payroll number; `text` says what that is. */
export const whoseNumber = (text: string) =>
  function Numbered({ row: { firstName, lastName, payrollNumber = '--' } }: { row: Named & { payrollNumber?: string | undefined } }) {
    const say = useText();
    return (
      <Whose firstName={firstName} lastName={lastName}>
        {say(text, payrollNumber)}
      </Whose>
    );
  };

/** The column of a list that tells whom a row is about; `draw` shows a `Whose`. */
export const nameColumn = <Row extends Named>(text: string, draw: (props: { row: Row }) => ReactNode) =>
  ({ text, sort: 'asc', search: true, draw, value: ({ lastName, firstName }: Row) => lastNameFirst(lastName, firstName) }) as const;
