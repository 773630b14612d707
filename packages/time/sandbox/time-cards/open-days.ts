import type { Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import type { TimeUser } from '../../src/records/records';
import { decline, type Localized, type RequestContext } from '../handlers';
import { may } from '../people/rights';
import { closedDayText, isShut, timeUserOf } from '../settings';

const lockedDay = {
  en: 'This day is locked. You can’t change it.',
  es: 'Este día está bloqueado. No puede cambiarlo.',
} as const;

/** Returns why an administrator can't change a day, or `undefined` if they can. */
export function whyShut(who: RequestContext, day: Day, locks: TimeUser): Localized | undefined {
  if (isShut(day, locks, true)) return closedDayText;
  return isShut(day, locks, may(who, 'CANEDITLOCKEDTIMECARDS', 'edit')) ? lockedDay : undefined;
}
export function mustBeOpen(who: RequestContext, person: Person, days: Iterable<Day>): void {
  // Closed days are always before locked ones, so checking the first day is enough.
  const [first] = [...days].sort();
  const why = first && whyShut(who, first, timeUserOf(person, who.book));
  if (why) decline(who, why);
}
