import './row-person.css';
import { initials, lastNameFirst } from '@vandrel/core/person-name';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { useText } from '@vandrel/framework/locale';
import type { ReactNode } from 'react';

interface RowPersonProps {
  firstName?: string | undefined;
  lastName?: string | undefined;
  /** Shown below the name. */
  children?: ReactNode;
}

export const RowPerson = ({ firstName, lastName, children }: RowPersonProps) => (
  <span className="retirement-whose">
    <QelAvatar size="small" initials={firstName && lastName && initials(firstName, lastName)} />
    <span>
      <span className="qel-list-name">{lastNameFirst(lastName, firstName) || '--'}</span>
      <small>{children}</small>
    </span>
  </span>
);

type Named = Pick<RowPersonProps, 'firstName' | 'lastName'>;

/** The same with the payroll number below the name. `numberText` is the key of its text. */
export const rowPersonWithNumber = (numberText: string) =>
  function Numbered({
    row: { firstName, lastName, payrollNumber = '--' },
  }: {
    row: Named & { payrollNumber?: string | undefined };
  }) {
    const text = useText();
    return (
      <RowPerson firstName={firstName} lastName={lastName}>
        {text(numberText, payrollNumber)}
      </RowPerson>
    );
  };

/** Returns the column with the name of the employee. `draw` should show a `RowPerson`. */
export const nameColumn = <Row extends Named>(
  text: string,
  draw: (props: { row: Row }) => ReactNode,
) =>
  ({
    text,
    sort: 'asc',
    search: true,
    draw,
    value: ({ lastName, firstName }: Row) => lastNameFirst(lastName, firstName),
  }) as const;
