import type { Day } from '@vandrel/core/day';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { isStaff } from '@vandrel/framework/runtime-config';
import type { EventCounts } from '../analytics/card-analytics';
import { eventKinds, ownEventKinds } from '../data/codes';
import { logErrors } from '../data/event-errors';
import { events } from '../data/events-service';
import type { CalendarEvent } from '../data/records';
import { byDay, type DayLine, linesOf, personEventKinds } from './day-events';

export interface UpcomingDay {
  day: Day;
  lines: readonly DayLine[];
}

async function find(
  company: ClientSelectionItem,
  asked: Parameters<typeof events.find>[1],
): Promise<readonly CalendarEvent[]> {
  try {
    const found = await events.find(company, asked);
    logErrors(found.errors);
    return found.events;
  } catch (error) {
    logErrors(error);
    throw error;
  }
}

const inOrder = (found: readonly CalendarEvent[]): UpcomingDay[] =>
  [...byDay(found)]
    .sort(([day], [other]) => (day < other ? -1 : 1))
    .map(([day, all]) => ({ day, lines: linesOf(all, true) }));

/** Loads the events of the next 30 days. The firm's staff don't get the company's custom events. */
export async function upcomingOf(
  company: ClientSelectionItem,
): Promise<{ days: readonly UpcomingDay[]; counts: EventCounts }> {
  const kinds = isStaff() ? personEventKinds : [...personEventKinds, eventKinds.custom];
  const found = await find(company, { kinds, days: 30, most: 500 });
  const countOf = (kind: string) => found.filter(({ type }) => type === kind).length;
  return {
    days: inOrder(found),
    counts: {
      eventsCount: found.length,
      anniversaryCount: countOf(eventKinds.anniversary),
      birthdayCount: countOf(eventKinds.birthday),
      raiseCount: countOf(eventKinds.nextRaise),
    },
  };
}

/**
 * Loads the user's own events, and those to which they are invited. Leaves out raises, because
 * employees should first hear of them from someone else.
 */
export async function ownUpcoming(company: ClientSelectionItem): Promise<readonly UpcomingDay[]> {
  const found = await find(company, {
    kinds: [ownEventKinds.people, ownEventKinds.custom],
    most: 10,
  });
  return inOrder(found.filter(({ type }) => type !== eventKinds.nextRaise));
}
