import type { Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import type { TimeUser } from '../../src/records/records';
import { type Localized, type RequestContext, refuseBecause } from '../handlers';
import { hasRight } from '../people/rights';
import { closedDayText, isClosed, isLocked, timeUserOf } from '../settings';

const lockedDay = {
  en: 'This day is locked. You can’t change it.',
  es: 'Este día está bloqueado. No puede cambiarlo.',
} as const;

/** Returns why an administrator can't change a day, or `undefined` if they can. */
export function whyNotEditable(
  context: RequestContext,
  day: Day,
  timeUser: TimeUser,
): Localized | undefined {
  if (isClosed(day, timeUser)) return closedDayText;
  const canEditLocked = hasRight(context, 'CANEDITLOCKEDTIMECARDS', 'edit');
  return isLocked(day, timeUser) && !canEditLocked ? lockedDay : undefined;
}
export function mustBeEditable(context: RequestContext, person: Person, days: Iterable<Day>): void {
  // Closed days are always before locked ones, so checking the first day is enough.
  const [firstDay] = [...days].sort();
  const reason = firstDay && whyNotEditable(context, firstDay, timeUserOf(person, context.book));
  if (reason) refuseBecause(context, reason);
}
