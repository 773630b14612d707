import type { Day } from '@vandrel/core/day';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { isStaff } from '@vandrel/framework/runtime-config';
import { sortBy } from 'es-toolkit';
import type { EventCounts } from '../analytics/card-analytics';
import { eventKinds, ownEventKinds } from '../data/codes';
import { logErrors } from '../data/event-errors';
import { type EventQuery, events } from '../data/events-service';
import type { CalendarEvent } from '../data/records';
import { byDay, type DayLine, linesOf, personEventKinds } from './day-events';

export interface UpcomingDay {
  day: Day;
  lines: readonly DayLine[];
}

async function find(
  company: ClientSelectionItem,
  query: EventQuery,
): Promise<readonly CalendarEvent[]> {
  try {
    const found = await events.find(company, query);
    logErrors(found.errors);
    return found.events;
  } catch (error) {
    logErrors(error);
    throw error;
  }
}

function upcomingDaysOf(events: readonly CalendarEvent[]): UpcomingDay[] {
  const days = Array.from(byDay(events), ([day, eventsOfDay]) => ({
    day,
    lines: linesOf(eventsOfDay, { areCustomEventsTogether: true }),
  }));
  return sortBy(days, ['day']);
}

/** Loads the events of the next 30 days. The firm's staff don't get the company's custom events. */
export async function loadUpcomingEvents(
  company: ClientSelectionItem,
): Promise<{ days: readonly UpcomingDay[]; counts: EventCounts }> {
  const kinds = isStaff() ? personEventKinds : [...personEventKinds, eventKinds.custom];
  const found = await find(company, { kinds, limitDays: 30, limitEvents: 500 });
  const countOf = (kind: string) => found.filter(({ type }) => type === kind).length;
  return {
    days: upcomingDaysOf(found),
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
    limitEvents: 10,
  });
  return upcomingDaysOf(found.filter(({ type }) => type !== eventKinds.nextRaise));
}
