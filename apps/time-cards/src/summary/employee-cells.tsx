import { lastNameFirst } from '@vandrel/core/person-name';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { displayDuration, orNaN } from '@vandrel/time/clock';
import type { SummaryEmployee } from '@vandrel/time/operations';
import type { TimePreference } from '@vandrel/time/records';
import type { ReactNode } from 'react';
import { ExceptionsIndicator } from './exceptions-indicator';
import { managerStatuses, managerStatusOf, ownApprovalOf, type SummaryRights } from './statuses';
import type { Key } from './texts/en';

/** Whose time card it is, and whether something in it needs a look. */
export const NameCell = ({ row }: { row: SummaryEmployee }) => (
  <span className="time-cards-name">
    <span className="qel-list-name">
      {lastNameFirst(row.LastName, row.FirstName)} <small>{row.EmpIdentifier}</small>
    </span>
    <ExceptionsIndicator employee={row} testId="vandrel.app.time.timecardsummary.exceptions" />
  </span>
);

/** What was acknowledged needs no look any more. */
export const NameCellWithOpenExceptions = ({ row }: { row: SummaryEmployee }) => {
  const open = (row.Exceptions ?? []).filter(({ IsAcknowledged }) => !IsAcknowledged);
  return <NameCell row={open.length > 0 ? { ...row, Exceptions: open } : row} />;
};

/** Named where no head of a column does it. */
export function Figure({ name, children }: { name: string; children: ReactNode }) {
  const text = useText();
  return (
    <span className="time-cards-figure">
      <small>{text(name)}</small> {children}
    </span>
  );
}

/** It also has the paid time off, which no other column tells. */
export function TotalPaid({ row, preference }: { row: SummaryEmployee; preference: TimePreference }) {
  const text = useText<Key>();
  const { SumShiftTotalPaidSecs: total, SumShiftRegSecs: regular, SumShiftOTSecs: overtime } = row;
  const off = orNaN(total) - orNaN(regular) - orNaN(overtime);
  return (
    <span className="time-cards-paid">
      <Figure name={'vandrel.app.time.cards.column.totalPaidHours' satisfies Key}>
        <strong>{displayDuration(total, preference)}</strong>
      </Figure>
      {off > 0 && <small>{text('vandrel.app.time.cards.column.paidTimeOff', displayDuration(off, preference))}</small>}
    </span>
  );
}

interface StatusCellProps {
  row: SummaryEmployee;
  rights: SummaryRights;
  /** What is approved may not be all. */
  isUnderWay: boolean;
}
/** What the manager has to do, above what the employee has done. */
export function StatusCell({ row, rights, isUnderWay }: StatusCellProps) {
  const text = useText<Key>();
  const manager = managerStatusOf(row, rights);
  const own = ownApprovalOf(row, rights);
  const status = manager && managerStatuses[manager === 'approved' && isUnderWay ? 'approvedSoFar' : manager];
  const count = manager === 'missingPunches' ? ` (${row.MissingPunchCount})` : '';
  return (
    <span className="time-cards-status">
      {status && <QelStatusIndicator statusType={status.look} text={text(status.text) + count} />}
      {own && <small>{text(`vandrel.app.time.cards.own.${own}`)}</small>}
      {!manager && !own && '—'}
    </span>
  );
}
