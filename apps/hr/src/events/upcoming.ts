import type { Day } from '@vandrel/core/day';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { isStaff } from '@vandrel/framework/runtime-config';
import type { EventCounts } from '../analytics/card-analytics';
import { eventKinds, ownEventKinds } from '../data/codes';
import { logErrors } from '../data/event-errors';
import { events } from '../data/events-service';
import type { CalendarEvent } from '../data/records';
import { byDay, type DayLine, linesOf, personEventKinds } from './day-events';

/** A day with what is on it. */
export interface UpcomingDay {
  day: Day;
  lines: readonly DayLine[];
}

async function find(company: ClientSelectionItem, asked: Parameters<typeof events.find>[1]): Promise<readonly CalendarEvent[]> {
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
  [...byDay(found)].sort(([day], [other]) => (day < other ? -1 : 1)).map(([day, all]) => ({ day, lines: linesOf(all, true) }));

/** What the next thirty days bring to a company. Its own plans are none of the firm's staff's business. */
export async function upcomingOf(company: ClientSelectionItem): Promise<{ days: readonly UpcomingDay[]; counts: EventCounts }> {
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

/** What concerns whoever is signed in: their own days, and what they are invited to. Of a raise they hear from others first. */
export async function ownUpcoming(company: ClientSelectionItem): Promise<readonly UpcomingDay[]> {
  const found = await find(company, { kinds: [ownEventKinds.people, ownEventKinds.custom], most: 10 });
  return inOrder(found.filter(({ type }) => type !== eventKinds.nextRaise));
}
