import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import type { eventKinds, workerStatuses, workerTypes } from './codes';

/** Whatever the HR services answer, but for those of job postings. Where there is nothing, some of them say null. */
export interface Answer<Content> {
  content?: Content;
}

// The calendar

/** Both at once: what came, and the kinds that couldn't be read. A request that fails altogether has `errors`, too. */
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
  /** "3/5/2026". */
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
  /** The `weid`. */
  workerEnterpriseId?: string;
  /** Of those who sign in. */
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
  /** It is the user's own: nobody else changes or deletes it. */
  customEventCreator?: boolean;
}

/** Everybody who holds a position, or works at a location: also those who come later. */
export interface InvitedPosition {
  clientPositionId: string;
  /** Of an event’s not every service says it. */
  name?: string;
}
export interface InvitedLocation {
  locationId: string;
  name?: string;
}
/** Somebody who can be invited, with the groups they belong to. */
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
  /** The `employeeId`s of invited people. */
  workerList: string[];
  positionList: Pick<InvitedPosition, 'clientPositionId'>[];
  locationList: Pick<InvitedLocation, 'locationId'>[];
}

/** The user as one who works there. */
export interface OwnWorker {
  statusType?: OneOf<typeof workerStatuses> | (string & {});
}

// What a company may use besides

export interface DeIdentified {
  isDeIdentified: boolean;
}

export interface TaxCreditAccount {
  /** `needsSignatureStatus`, or anything else. */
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
/** The user as one who works there. Others have an empty list. */
export interface ConnectUser {
  usersWorkers: { statusType: OneOf<typeof workerStatuses> | (string & {}) }[];
}

/** Where the company's people learn. */
export interface LearningLink {
  url?: string;
}
