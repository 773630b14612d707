import type { Day } from '@vandrel/core/day';
import type { eventKinds, workerStatuses, workerTypes } from './codes';

type OneOf<Codes> = Codes[keyof Codes];

/** Whatever the HR services answer, but for those of job postings. Where there is nothing, some of them say null. */
export interface Answer<Content> {
  content?: Content;
}

// The calendar

/**
 * GET /rest_eventscalendar/events?qelCaid=:caid&notBefore=…&notAfter=…&eventTypes=…&limitDays=…&limitEvents=… answers `Events`. All
 * but the company may be left out: they come from today on then, by the company's clock, and for a year. Both are days, "2026-03-05".
 * `eventTypes` are kinds, or `ownEvents`, joined by commas; without them, all kinds come that the user may see.
 * Both at once: what came, and the kinds that couldn't be read. A request that fails altogether has `errors`, too.
 */
export interface Events {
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
/** GET /rest_eventscalendar/employees?qelCaid=:caid answers a list of those who can be invited, each with the groups they belong to. */
export interface Invitee {
  displayName?: string;
  employeeId: string;
  position?: InvitedPosition;
  location?: InvitedLocation;
}

/**
 * POST /rest_eventscalendar/customEvents?qelCaid=:caid and PUT /rest_eventscalendar/customEvents/:eventId?qelCaid=:caid answer the
 * `CustomEvent` as it stands then. DELETE /rest_eventscalendar/customEvents/:eventId/:caid answers nothing.
 */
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

/** GET /rest_eventscalendar/companies/:caid/worker: the user as one who works there. Others have no `content`. */
export interface OwnWorker {
  statusType?: OneOf<typeof workerStatuses> | (string & {});
}

// What a company may use besides

/** GET /rest_performancemanagement/companies/:caid/de-identified */
export interface DeIdentified {
  isDeIdentified: boolean;
}

/** GET /wotcscreen-rem/account/:caid/setupAccount/status */
export interface TaxCreditAccount {
  /** `needsSignature`, or anything else. */
  accountStatus?: string;
  clientAccountId: string;
  qelAccountId: string;
}

/** GET /rest-connect/companies/:caid/settings */
export interface ConnectSettings {
  clientAssignees?: { assignees?: { displayName: string }[] };
  clientIssueTypes?: { issueTypes?: { name: string; isSelected?: boolean }[] };
}
/** GET /rest-connect/companies/:caid/issues/stats */
export interface IssueStats {
  total?: number;
}
/** GET /rest-connect/companies/:caid/currentUserDetails: the user as one who works there. Others have an empty list. */
export interface ConnectUser {
  usersWorkers: { statusType: OneOf<typeof workerStatuses> | (string & {}) }[];
}

/** GET /company_remote/do/lms/association/:caid, of the company service: where the company's people learn. */
export interface LearningLink {
  url?: string;
}
