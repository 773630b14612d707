import { dates } from '@vandrel/framework/kit/dates';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { dayIn } from '@vandrel/time/clock';
import type { ShownRequest, TimeOffStatus } from '@vandrel/time/time-off';
import type { Key } from './texts/en';

const looks: Readonly<Record<TimeOffStatus, string>> = {
  Requested: 'WARNING',
  Approved: 'SUCCESS',
  PartiallyApproved: 'SUCCESS',
  Denied: 'ERROR',
  CancellationRequested: 'WARNING',
  CancellationPartiallyApproved: 'WAITING',
  CancellationApproved: 'WAITING',
  CancellationDenied: 'SUCCESS',
};
export const statusKeys = Object.fromEntries(
  Object.keys(looks).map((status) => [status, `app.time.employee.pto.drawer.requests.status.${status}`]),
) as Readonly<Record<TimeOffStatus, Key>>;

export function RequestStatus({ status }: { status: TimeOffStatus }) {
  const text = useText<Key>();
  // The service may know further ones.
  return <QelStatusIndicator statusType={looks[status] ?? 'WAITING'} text={statusKeys[status] ? text(statusKeys[status]) : status} />;
}

/** "Tue, Mar 2", or "Mar 2 – 5". */
export function daysOf({ StartDateTime, EndDateTime }: Pick<ShownRequest, 'StartDateTime' | 'EndDateTime'>): string {
  const [startDate, endDate] = [dayIn(StartDateTime), dayIn(EndDateTime)];
  return startDate === endDate ? dates.day(startDate, 'shortWeekday') : dates.period({ startDate, endDate });
}
