import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import type { eventKinds, workerStatuses, workerTypes } from './codes';

/**
 * The response of all HR services except the one for job postings. Some services send null if there
 * is no content.
 */
export interface Answer<Content> {
  content?: Content;
}

// Events calendar

/**
 * Can contain both events and errors, one for each type that couldn't be loaded. The response of a
 * failed request has `errors`, too.
 */
export interface EventsAnswer {
  content?: CalendarEvent[];
  errors?: EventError[];
}
export type CalendarEvent = PersonEvent | CustomEvent;
export interface EventError {
  description?: string;
  eventType?: OneOf<typeof eventKinds> | (string & {});
  code?: string;
  resolution?: string;
}

interface Dated {
  /** Formatted like "3/5/2026". */
  eventDate?: string;
}
export interface PersonEvent extends Dated {
  type: Exclude<OneOf<typeof eventKinds>, 'Custom'>;
  firstName?: string;
  lastName?: string;
  preferredName?: string;
  workerId?: number | string | null;
  worker?: EventWorker;
}
export interface EventWorker {
  workerType?: OneOf<typeof workerTypes> | (string & {});
  statusType?: OneOf<typeof workerStatuses> | (string & {});
  /** The employee's `weid`. */
  workerEnterpriseId?: string;
  /** Missing if the employee can't sign in. */
  user?: { userId: string };
}
export interface CustomEvent extends Dated {
  type: 'Custom';
  eventId: number;
  eventTitle?: string;
  eventDescription?: string;
  eventLocation?: string;
  isCompanyWide?: boolean;
  inviteeList?: Invitee[];
  positionList?: InvitedPosition[];
  locationList?: InvitedLocation[];
  createdBy?: string | { firstName?: string; lastName?: string };
  /** True if the user created the event. Only they can change or delete it. */
  customEventCreator?: boolean;
}

/**
 * Invites everyone with this position, also employees who get it later. Locations work the same
 * way.
 */
export interface InvitedPosition {
  clientPositionId: string;
  /** Some services leave it out in events. */
  name?: string;
}
export interface InvitedLocation {
  locationId: string;
  name?: string;
}
export interface Invitee {
  displayName?: string;
  employeeId: string;
  position?: InvitedPosition;
  location?: InvitedLocation;
}

export interface CustomEventInput {
  eventStartDate: Day;
  eventTitle: string;
  eventDescription?: string;
  eventLocation?: string;
  isCompanyWide: boolean;
  /** The `employeeId` of each invited employee. */
  workerList: string[];
  positionList: Pick<InvitedPosition, 'clientPositionId'>[];
  locationList: Pick<InvitedLocation, 'locationId'>[];
}

/** The user as an employee of the company. */
export interface OwnWorker {
  statusType?: OneOf<typeof workerStatuses> | (string & {});
}

// Other HR tools

export interface DeIdentified {
  isDeIdentified: boolean;
}

export interface TaxCreditAccount {
  /** Only `needsSignatureStatus` has a meaning here. */
  accountStatus?: string;
  clientAccountId: string;
  qelAccountId: string;
}

export interface ConnectSettings {
  clientAssignees?: { assignees?: { displayName: string }[] };
  clientIssueTypes?: { issueTypes?: { name: string; isSelected?: boolean }[] };
}
export interface IssueStats {
  total?: number;
}
/** The user as an employee of the company. The list is empty for other users. */
export interface ConnectUser {
  usersWorkers: { statusType: OneOf<typeof workerStatuses> | (string & {}) }[];
}

export interface LearningLink {
  url?: string;
}
