import { addDays } from '@vandrel/core/day';
import type { Asked } from '@vandrel/sandbox/area';
import type { MissingPunchInsight } from '../../src/insights/insights';
import { timeUserOf } from '../settings';
import { daysWorked, missesPunch } from '../time-cards/worked-stretches';
import { hasSent } from './missing-punches';

/** The days that lack a punch, as long as their person can still add it. */
export function ownInsights({ user, book, world }: Asked<'time'>): { content: MissingPunchInsight[] } {
  const person = book.personOf(user.guid);
  if (!person) return { content: [] };
  const { TimeCardLockedThru } = timeUserOf(person, book.today, book.company, world);
  const days = daysWorked(person, book, addDays(TimeCardLockedThru!.slice(0, 10), 1), book.today);
  const found = days.filter(missesPunch).map(({ day: date }) => ({ insightId: `${person.weid}-${date}`, date }));
  return { content: found.filter(({ insightId }) => !hasSent(book, insightId)) };
}
