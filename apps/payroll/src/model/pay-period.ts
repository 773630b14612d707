import { daysBetween, parseServiceTime } from '@vandrel/core/day';
import type { PayPeriod } from '@vandrel/payroll/records';
import { hasBeenPaid, hasBeenSubmitted, payPeriodStatusOf } from '@vandrel/payroll/service';
import type { Key } from '../texts/en';

/** Its pay can still be changed. */
export const isOpenForEntry = (payPeriod: PayPeriod): boolean => !hasBeenSubmitted(payPeriod);

/** Its people have their money. */
export const isPaid = (payPeriod: PayPeriod): boolean => hasBeenPaid(payPeriodStatusOf(payPeriod), payPeriod.checkDate?.day);

/** It was submitted, but nobody is paid before something is settled: its own page says what. */
export const isHeld = (payPeriod: PayPeriod): boolean =>
  payPeriodStatusOf(payPeriod) === 'SUBMITTED' && Boolean((payPeriod.holds ?? payPeriod.payPeriodHolds)?.length);

/** Nobody works longer in it. A payroll outside the schedule may pay for any time. */
export const maxHoursIn = ({ frequencyType, startDate, endDate }: PayPeriod): number =>
  frequencyType && startDate && endDate ? 24 * (1 + daysBetween(startDate.day, endDate.day)) : Number.POSITIVE_INFINITY;

/** The last moment to submit it has passed. */
export const isPastDeadline = ({ submitDateTime }: PayPeriod): boolean =>
  Boolean(submitDateTime && parseServiceTime(submitDateTime) < Date.now());

/** The text that says by when to submit it. */
export const deadlineKey = (hasPassed: boolean): Key => (hasPassed ? 'payroll.deadlinePassed' : 'payroll.deadline');
