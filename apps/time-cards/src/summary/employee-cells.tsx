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

/** The employee's name, with an icon if the time card has exceptions. */
export const NameCell = ({ row }: { row: SummaryEmployee }) => (
  <span className="time-cards-name">
    <span className="qel-list-name">
      {lastNameFirst(row.LastName, row.FirstName)} <small>{row.EmpIdentifier}</small>
    </span>
    <ExceptionsIndicator employee={row} testId="vandrel.app.time.timecardsummary.exceptions" />
  </span>
);

/** Acknowledged exceptions need no attention, so they are left out. */
export const NameCellWithOpenExceptions = ({ row }: { row: SummaryEmployee }) => {
  const openExceptions = (row.Exceptions ?? []).filter(({ IsAcknowledged }) => !IsAcknowledged);
  const hasOpen = openExceptions.length > 0;
  return <NameCell row={hasOpen ? { ...row, Exceptions: openExceptions } : row} />;
};

/** A value with its own label, for places without column headers. */
export function Figure({ name, children }: { name: string; children: ReactNode }) {
  const text = useText();
  return (
    <span className="time-cards-figure">
      <small>{text(name)}</small> {children}
    </span>
  );
}

/** Also explains the paid time off, which has no column of its own. */
export function TotalPaid({
  row,
  preference,
}: {
  row: SummaryEmployee;
  preference: TimePreference;
}) {
  const text = useText<Key>();
  const { SumShiftTotalPaidSecs: total, SumShiftRegSecs: regular, SumShiftOTSecs: overtime } = row;
  const paidTimeOff = orNaN(total) - orNaN(regular) - orNaN(overtime);
  return (
    <span className="time-cards-paid">
      <Figure name={'vandrel.app.time.cards.column.totalPaidHours' satisfies Key}>
        <strong>{displayDuration(total, preference)}</strong>
      </Figure>
      {paidTimeOff > 0 && (
        <small>
          {text(
            'vandrel.app.time.cards.column.paidTimeOff',
            displayDuration(paidTimeOff, preference),
          )}
        </small>
      )}
    </span>
  );
}

interface StatusCellProps {
  row: SummaryEmployee;
  rights: SummaryRights;
  /** True if the period hasn't ended, so that "approved" only covers the hours so far. */
  isUnderWay: boolean;
}
/** Shows the status for the manager, and below it the employee's own approval. */
export function StatusCell({ row, rights, isUnderWay }: StatusCellProps) {
  const text = useText<Key>();
  const manager = managerStatusOf(row, rights);
  const ownApproval = ownApprovalOf(row, rights);
  const statusName = manager === 'approved' && isUnderWay ? 'approvedSoFar' : manager;
  const status = statusName && managerStatuses[statusName];
  const count = manager === 'missingPunches' ? ` (${row.MissingPunchCount})` : '';
  return (
    <span className="time-cards-status">
      {status && <QelStatusIndicator statusType={status.look} text={text(status.text) + count} />}
      {ownApproval && <small>{text(`vandrel.app.time.cards.own.${ownApproval}`)}</small>}
      {!manager && !ownApproval && '—'}
    </span>
  );
}
