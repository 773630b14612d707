import { dayOf, daysBetween, parseServiceTime, today } from '@vandrel/core/day';
import { dateFormat, dates } from '@vandrel/framework/kit/dates';
import { hasBeenPaid } from '@vandrel/payroll/service';
import { holdOf } from './call-to-action';
import type { Key } from './texts/en';
import type { TilePayPeriod } from './tile-service';

export type CurrentPayrollCardVariant = 'Monitor' | 'Action' | 'Submitted' | 'Processed' | 'Danger';
type KeyWithValues = readonly [key: Key, ...values: string[]];

export const isOpen = ({ payPeriodStatusId: status }: TilePayPeriod) =>
  status === 'INITIAL' || status === 'ENTRY';
export const isPastDeadline = (payPeriod: TilePayPeriod) =>
  isOpen(payPeriod) &&
  payPeriod.submitDateTime !== undefined &&
  parseServiceTime(payPeriod.submitDateTime) < Date.now();

/** After the check date it is too late to pay employees on time, so the text is different. */
export const lateKey = ({ checkDate }: Pick<TilePayPeriod, 'checkDate'>): Key =>
  checkDate && dayOf(checkDate) < today() ? 'payrollCard.missed' : 'payrollCard.late';

export function variantOf(payPeriod: TilePayPeriod | null): CurrentPayrollCardVariant {
  if (!payPeriod) return 'Monitor';
  const hold = holdOf(payPeriod);
  if (isPastDeadline(payPeriod)) return 'Danger';
  if (isOpen(payPeriod) || hold?.isWireHold || hold?.cta === 'release') return 'Action';
  if (hold) return hold.isBlockingHold ? 'Danger' : 'Monitor';
  const { payPeriodStatusId: status } = payPeriod;
  if (status === 'RELEASED') return 'Processed';
  return status === 'SUBMITTED' ? 'Submitted' : 'Monitor';
}

/**
 * Returns the text for the payroll's status, or `undefined` for a status that this page doesn't
 * know.
 */
export function statusKey(payPeriod: TilePayPeriod): Key | undefined {
  const { payPeriodStatusId: status } = payPeriod;
  if (holdOf(payPeriod)) return 'payrollCard.status.HELD';
  const isKnown = isOpen(payPeriod) || status === 'SUBMITTED' || status === 'RELEASED';
  return status && isKnown ? `payrollCard.status.${status}` : undefined;
}

/**
 * Tells by when the payroll has to be submitted, in the user's time zone. The service has already
 * taken weekends and holidays into account.
 */
function deadlineTextOf(submitDateTime: string): KeyWithValues {
  const moment = new Date(parseServiceTime(submitDateTime));
  const days = daysBetween(today(), dayOf(moment));
  if (days > 1) return ['payrollCard.due', dates.deadline(moment)];
  const time = dateFormat({ hour: 'numeric', minute: '2-digit' }).format(moment);
  return [days === 0 ? 'payrollCard.dueToday' : 'payrollCard.dueTomorrow', time];
}

/**
 * Returns the text with the payroll's next deadline or date, or `undefined` if it has no check date
 * yet.
 */
export function timingTextOf(payPeriod: TilePayPeriod): KeyWithValues | undefined {
  const { checkDate, hasTimeDelay, payPeriodStatusId: status, submitDateTime } = payPeriod;
  if (submitDateTime && isOpen(payPeriod)) {
    if (isPastDeadline(payPeriod)) return ['payrollCard.wasDue', dates.moment(submitDateTime)];
    return deadlineTextOf(submitDateTime);
  }
  if (!checkDate) return undefined;
  const day = dates.day(checkDate, 'weekday');
  if (holdOf(payPeriod)) return ['payrollCard.checkDate', day];
  if (hasBeenPaid(status, dayOf(checkDate))) return ['payrollCard.wasPaid', day];
  if (status === 'SUBMITTED' && hasTimeDelay) return ['payrollCard.delayed', day];
  if (status === 'SUBMITTED' || status === 'RELEASED') return ['payrollCard.isPaid', day];
  return ['payrollCard.checkDate', day];
}
