import { type Day, daysBetween, today } from '@vandrel/core/day';
import { textMatcher } from '@vandrel/core/search-text';
import { compact, isEqual, sortBy, uniqBy } from 'es-toolkit';
import type { EventFacts } from '../analytics/event-analytics';
import type {
  CustomEvent,
  CustomEventInput,
  InvitedLocation,
  InvitedPosition,
  Invitee,
} from '../data/records';
import { dayOf } from './day-events';

export interface EventForm {
  title: string;
  /** Empty until the user chooses a day. */
  day: Day;
  location: string;
  description: string;
  isCompanyWide: boolean;
  people: readonly Invitee[];
  positions: readonly InvitedPosition[];
  locations: readonly InvitedLocation[];
}

export const formOf = (event: Partial<CustomEvent> = {}, day: Day = ''): EventForm => ({
  title: event.eventTitle ?? '',
  day: (event.eventDate && dayOf({ eventDate: event.eventDate })) || day,
  location: event.eventLocation ?? '',
  description: event.eventDescription ?? '',
  isCompanyWide: event.isCompanyWide ?? false,
  people: event.inviteeList ?? [],
  positions: event.positionList ?? [],
  locations: event.locationList ?? [],
});

/** Returns the event as the service needs it. A company-wide event has no invitees. */
export const inputOf = ({
  isCompanyWide,
  people,
  positions,
  locations,
  ...form
}: EventForm): CustomEventInput => ({
  eventStartDate: form.day,
  eventTitle: form.title.trim(),
  eventDescription: form.description.trim(),
  eventLocation: form.location.trim(),
  isCompanyWide,
  workerList: isCompanyWide ? [] : people.map(({ employeeId }) => employeeId),
  positionList: isCompanyWide
    ? []
    : positions.map(({ clientPositionId }) => ({ clientPositionId })),
  locationList: isCompanyWide ? [] : locations.map(({ locationId }) => ({ locationId })),
});

/**
 * True if the saved event has the same values as the form. The order of the invitees doesn't
 * matter.
 */
export const isSaved = (form: EventForm, event: CustomEvent): boolean =>
  isEqual(sortedInputOf(form), sortedInputOf(formOf(event)));

function sortedInputOf(form: EventForm) {
  const input = inputOf(form);
  return {
    ...input,
    workerList: input.workerList.toSorted(),
    positionList: sortBy(input.positionList, ['clientPositionId']),
    locationList: sortBy(input.locationList, ['locationId']),
  };
}

export function eventFactsOf(form: EventForm): EventFacts {
  const { isCompanyWide, ...fields } = inputOf(form);
  const trackedFields = [
    'eventStartDate',
    'eventTitle',
    'eventDescription',
    'eventLocation',
    'workerList',
  ] as const;
  return {
    fieldsChanged: trackedFields.filter((name) => (fields[name] ?? '').length > 0),
    daysUntilEvent: form.day ? Math.abs(daysBetween(today(), form.day)) : 0,
    isCompanyWide,
    hasDescription: fields.eventDescription !== '',
    invitees: form.people.length,
  };
}

/** The positions and locations that can be invited. Each has at least one employee. */
export function groupsOf(employees: readonly Invitee[]) {
  const positions = compact(employees.map(({ position }) => position));
  const locations = compact(employees.map(({ location }) => location));
  return {
    positions: sortBy(
      uniqBy(positions, ({ clientPositionId }) => clientPositionId),
      ['name'],
    ),
    locations: sortBy(
      uniqBy(locations, ({ locationId }) => locationId),
      ['name'],
    ),
  };
}

/** Finds employees by a part of their name or number, such as "Ann" or "A12". */
export function findInvitees(text: string, people: readonly Invitee[]): readonly Invitee[] {
  const matches = textMatcher(text);
  return people.filter(({ displayName, employeeId }) =>
    matches(`${displayName ?? ''} ${employeeId ?? ''}`),
  );
}
