import type { Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import type { TimeUser } from '../../src/records/records';
import { decline, type Localized, type RequestContext } from '../handlers';
import { may } from '../people/rights';
import { closedDayText, isShut, timeUserOf } from '../settings';

const lockedDay = { en: 'This day is locked. You can’t change it.', es: 'Este día está bloqueado. No puede cambiarlo.' } as const;

/** Why an administrator can’t change what lies on a day. */
export function whyShut(who: RequestContext, day: Day, locks: TimeUser): Localized | undefined {
  if (isShut(day, locks, true)) return closedDayText;
  return isShut(day, locks, may(who, 'CANEDITLOCKEDTIMECARDS', 'edit')) ? lockedDay : undefined;
}
export function mustBeOpen(who: RequestContext, person: Person, days: Iterable<Day>): void {
  // What is closed lies before all that is only locked.
  const [first] = [...days].sort();
  const why = first && whyShut(who, first, timeUserOf(person, who.book));
  if (why) decline(who, why);
}
