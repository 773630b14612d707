import { daysBetween, parseServiceTime } from '@vandrel/core/day';
import type { PayPeriod } from '@vandrel/payroll/records';
import { hasBeenPaid, hasBeenSubmitted, payPeriodStatusOf } from '@vandrel/payroll/service';
import type { Key } from '../texts/en';

export const isOpenForEntry = (payPeriod: PayPeriod): boolean => !hasBeenSubmitted(payPeriod);

export const isPaid = (payPeriod: PayPeriod): boolean =>
  hasBeenPaid(payPeriodStatusOf(payPeriod), payPeriod.checkDate?.day);

/** True if the payroll was submitted but is on hold. Its page shows the reason. */
export const isHeld = (payPeriod: PayPeriod): boolean =>
  payPeriodStatusOf(payPeriod) === 'SUBMITTED' &&
  Boolean((payPeriod.holds ?? payPeriod.payPeriodHolds)?.length);

/**
 * Returns the most hours that one worker can have in a pay period. A payroll outside the schedule
 * has no limit, as it can pay for any time.
 */
export const maxHoursIn = ({ frequencyType, startDate, endDate }: PayPeriod): number =>
  frequencyType && startDate && endDate
    ? 24 * (1 + daysBetween(startDate.day, endDate.day))
    : Number.POSITIVE_INFINITY;

export const isPastDeadline = ({ submitDateTime }: PayPeriod): boolean =>
  Boolean(submitDateTime && parseServiceTime(submitDateTime) < Date.now());

export const deadlineKey = (hasPassed: boolean): Key =>
  hasPassed ? 'payroll.deadlinePassed' : 'payroll.deadline';
