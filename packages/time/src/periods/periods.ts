import { addDays, type Day } from '@vandrel/core/day';
import { dayIn } from '../clock/clock';
import type { TimeUser } from '../records/records';

export { companyDay, companyTime, instantOn, type LastPunch, laterBy, secondsBetween } from './company-clock';

type Locks = Pick<TimeUser, 'TimeCardLockedThru' | 'TimeCardClosedThru'>;

/** The first day that is neither locked nor closed; none where nothing ever was. */
export function firstOpenDay({ TimeCardLockedThru, TimeCardClosedThru }: Locks): Day | undefined {
  const last = [TimeCardLockedThru, TimeCardClosedThru].flatMap((one) => (one ? [dayIn(one)] : []));
  return last.length > 0 ? addDays(last.sort().at(-1)!, 1) : undefined;
}

/** Its employee may still change it. */
export const isOpen = (day: Day, locks: Locks): boolean => day >= (firstOpenDay(locks) ?? '');

/** How a range is asked for: the one that holds a day, or its neighbour. */
export const dateNavigation = { PREVIOUS: -1, CURRENT: 0, NEXT: 1 } as const;
export type DateNavigation = (typeof dateNavigation)[keyof typeof dateNavigation];

/** What a time card begins with, as the company has set it. */
export const defaultRanges = { CURRENT_WEEK: 0, CURRENT_PAY_PERIOD: 1, PREVIOUS_WEEK: 2, PREVIOUS_PAY_PERIOD: 3 } as const;
export type DefaultRange = (typeof defaultRanges)[keyof typeof defaultRanges];
export const isWeek = (range: DefaultRange): boolean => range === defaultRanges.CURRENT_WEEK || range === defaultRanges.PREVIOUS_WEEK;
