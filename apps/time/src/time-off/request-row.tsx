import { today, yearOf } from '@vandrel/core/day';
import { dates } from '@vandrel/framework/kit/dates';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { dayIn } from '@vandrel/time/clock';
import type { ShownRequest, TimeOffStatus } from '@vandrel/time/time-off';
import { statusDisplayOf, timeOffStatuses } from '@vandrel/time/time-off-status';
import type { Key } from './texts/en';

export const statusKeys = Object.fromEntries(
  Object.keys(timeOffStatuses).map((status) => [
    status,
    `app.time.employee.pto.drawer.requests.status.${status}`,
  ]),
) as Readonly<Record<TimeOffStatus, Key>>;

export function RequestStatus({ status }: { status: TimeOffStatus }) {
  // The service can send other statuses, which are shown as they are.
  return (
    <QelStatusIndicator
      statusType={statusDisplayOf(status)?.look ?? 'WAITING'}
      text={statusKeys[status] ?? status}
    />
  );
}

/**
 * Returns text such as "Tue, Mar 2" or "Mar 2 – 5". Other years are included, as in "Mar 2, 2026".
 */
export function requestDaysText({
  StartDateTime,
  EndDateTime,
}: Pick<ShownRequest, 'StartDateTime' | 'EndDateTime'>): string {
  const startDate = dayIn(StartDateTime);
  const endDate = dayIn(EndDateTime);
  const isOneDay = startDate === endDate && yearOf(startDate) === yearOf(today());
  return isOneDay ? dates.day(startDate, 'shortWeekday') : dates.period({ startDate, endDate });
}
