import { addDays } from '@vandrel/core/day';
import type { SandboxRequest } from '@vandrel/sandbox/area';
import type { MissingPunchInsight } from '../../src/insights/insights';
import { timeUserOf } from '../settings';
import { hasMissingPunch, workedDaysBetween } from '../time-cards/worked-stretches';
import { dayIn } from '../wall-clock';
import { hasSent } from './missing-punches';

/** Returns the days with a missing punch that the user can still add. */
export function ownInsights({ user, book }: SandboxRequest<'time'>): {
  content: MissingPunchInsight[];
} {
  const person = book.personOf(user.guid);
  if (!person) return { content: [] };
  const { TimeCardLockedThru } = timeUserOf(person, book);
  const days = workedDaysBetween(person, book, addDays(dayIn(TimeCardLockedThru), 1), book.today);
  const insights = days
    .filter(hasMissingPunch)
    .map(({ day: date }) => ({ insightId: `${person.weid}-${date}`, date }));
  return { content: insights.filter(({ insightId }) => !hasSent(book, insightId)) };
}
