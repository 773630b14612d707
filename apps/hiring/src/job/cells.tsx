import { useDates } from '@vandrel/framework/kit/dates';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import type { Application } from '../records';

export const nameOf = ({ firstName, lastName }: Partial<Application>): string => [firstName, lastName].filter(Boolean).join(' ');

export const Stage = ({ row: { status, isStatusFinal } }: { row: Application }) => (
  <QelStatusIndicator statusType={isStatusFinal ? 'WAITING' : 'INFORMATION'} text={status} />
);

export function Applied({ row: { applyDate } }: { row: Application }) {
  const dates = useDates();
  // Without a time it is that day wherever somebody reads it.
  return applyDate?.includes('T') ? dates.moment(applyDate, 'medium') : dates.day(applyDate);
}

/** Somebody where there is no room for a table. */
export const ApplicationCard = ({ row }: { row: Application }) => (
  <>
    <div className="qel-list-main">
      <div>{nameOf(row)}</div>
      <p>{row.email}</p>
      <p>
        <Applied row={row} />
      </p>
    </div>
    <Stage row={row} />
  </>
);
