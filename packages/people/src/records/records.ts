import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import type { EnteredAddress, EnteredPay } from '../adding/adding';
import type { ethnicOrigins, genderIdentities, workerTaskTypes } from '../codes/codes';

/** A moment, "2026-03-05T14:00:00.000Z". */
export type Instant = string;

/** The legal name, which some services call `firstName` and `lastName`, and the one that somebody goes by. */
export interface PersonName {
  givenName?: string;
  familyName?: string;
  firstName?: string;
  lastName?: string;
  displayFirstName?: string;
  displayLastName?: string;
}

/** One who works for a company, as lists and headers know them. */
export interface WorkerResource {
  caid: string;
  weid: string;
  /** By which the company's payroll knows them. */
  workerId: string;
  /** Some have none. */
  employeeId?: string;
  /** Some services tell an "INDEPENDENT_CONTRACTOR" from a "COMPANY_CONTRACTOR" here: ask `isContractor`. */
  workerType?: 'EMPLOYEE' | 'CONTRACTOR' | (string & {});
  /** A contractor that is a company, with a `companyName`. */
  companyContractor?: boolean;
  companyName?: string;
  name?: PersonName;
  currentStatus?: { statusType?: 'ACTIVE' | 'LEAVE' | 'TERMINATED' | 'TRANSFERRED' | 'PENDING' | (string & {}) };
  photoId?: string;
  jobTitle?: string;
  organizationUnit?: string;
  hireDate?: Day;
  /** Only where one person is asked for: lists leave it out. */
  supervisor?: { weid: string; name?: PersonName };
}

/** One who signs in to the portal. */
export interface UserResource {
  ueid: string;
  firstName?: string;
  lastName?: string;
  name?: PersonName;
  photoId?: string;
  communication?: UserCommunication;
}

export interface PersonResource {
  caid: string;
  worker?: WorkerResource;
  user?: UserResource;
}

/** Whose people the user may see. */
export interface DirectoryCompany {
  caid: string;
  /** The client account number. */
  clientId: string;
  companyName?: string;
  onboardingTrackerSupported?: boolean;
}

// A person's record

export interface Demographic {
  firstName?: string;
  middleName?: string;
  lastName?: string;
  displayFirstName?: string;
  displayLastName?: string;
  preferredFirstName?: string;
  preferredLastName?: string;
  title?: string;
  suffix?: string;
  pronoun?: string;
  /** "****-03-14" and "****-**-**" for whoever may not see all of it; the page has null for what is hidden, here and below. */
  dateOfBirth?: Day | null;
  gender?: string;
  nonBinaryGender?: (typeof genderIdentities)[number] | (string & {}) | null;
}

export interface PostalAddress {
  addressLine1?: string;
  addressLine2?: string;
  city?: string;
  state?: string;
  /** In the United States five digits, or nine without a hyphen. */
  postalCode?: string;
  /** Left out, it is the United States. */
  country?: string;
  poBoxIndicator?: boolean;
  /** Left out, things are delivered there. */
  usageTypes?: { name: string }[];
}

export interface Phone {
  cityCode?: string;
  subscriber?: string;
  subscriberExtension?: string;
}
export interface WorkerPhone extends Phone {
  primary?: boolean;
  usageType: 'WORK' | 'HOME';
  type: 'MOBILE' | 'LANDLINE' | 'FAX' | 'PAGER';
}
export interface WorkerCommunication {
  postal?: Record<string, PostalAddress>;
  telecom?: WorkerPhone[];
  /** A list, or each by a name of its own. */
  email?: WorkerEmail[] | Record<string, WorkerEmail>;
}
export interface WorkerEmail {
  usageType: 'WORK' | 'HOME';
  emailAddress: string;
}
export interface UserCommunication {
  postal?: Record<string, PostalAddress>;
  telecom?: { primary?: Phone; secondary?: Phone };
  email?: { primary?: { emailAddress: string } };
}

/** "***-**-2300" and "***-**-****" for whoever may not see all of it. */
export interface TaxIdentification {
  type: 'SSN' | 'FEIN';
  id: string | null;
}

/** As it holds from one day to the next change. */
export interface WorkerRecord {
  caid: string;
  weid: string;
  workerType?: WorkerResource['workerType'];
  employeeId?: string;
  clockId?: string;
  companyName?: string;
  photoId?: string;
  taxIdentification?: TaxIdentification;
  communication?: WorkerCommunication;
  demographic?: Demographic;
  ethnicity?: (typeof ethnicOrigins)[number] | (string & {});
  isEmployee?: boolean;
  isEmployeeContractor?: boolean;
  isCompanyContractor?: boolean;
  isContractor?: boolean;
}
export interface UserRecord {
  photoId?: string;
  taxIdentification?: TaxIdentification;
  communication?: UserCommunication;
  demographic?: Demographic;
}

/**
 * What the user may not see of a person is left out, or has asterisks in place of its digits; of themselves everybody sees everything.
 */
export interface PersonalData {
  /** Somebody without a `weid` is only a user. */
  identity: { weid?: string; ueid?: string };
  user?: UserRecord;
  /** By the day from which each record holds. The first is kept by `firstRecordDay`. */
  workerEffectivity?: Record<Day, WorkerRecord>;
}

/** Only what changes. */
export interface PersonalChange {
  /** From which day legal names and addresses hold; later changes stay. Left out, it is from now on, by the company's clock. */
  effectiveDate?: Day;
  firstName?: string;
  lastName?: string;
  companyName?: string;
  /** All its digits. */
  taxId?: string;
  birthDate?: Day;
  /** Where they live. Things are delivered there, too, unless the record has another address for that. */
  address?: EnteredAddress;
  deliveryAddress?: EnteredAddress;
  /** An empty text takes these away. */
  preferredFirstName?: string;
  preferredLastName?: string;
  pronoun?: string;
  /** Who has no account yet is invited to a new address. */
  personalEmail?: string;
  workEmail?: string;
  mobilePhone?: string;
}
/** What stands on official papers: a change of it may wait until somebody approves it. */
export interface OfficialData extends Pick<PersonalChange, 'firstName' | 'lastName' | 'companyName'> {
  taxId?: string | null;
  birthDate?: Day | null;
  address?: PostalAddress;
  deliveryAddress?: PostalAddress;
}
/** What was saved, and what of it waits until somebody approves it. */
export interface SavedPersonal {
  personal?: PersonalData;
  changeRequest?: PersonalChangeRequest;
}

/** Until it is decided, nobody can change the record. */
export interface PersonalChangeRequest {
  id: string;
  requestedBy?: string;
  requestedOn?: Instant;
  effectiveDate?: Day;
  /** What would be, and what is. Of a number only its end. */
  wished?: OfficialData;
  present?: OfficialData;
  /** Whether the user is one of those who decide. Nobody approves what they have asked for. Left out, only the service knows. */
  mayApprove?: boolean;
  /** The user has asked for it: what they save of the same data takes its place, and what is there now takes it back. */
  mayReplace?: boolean;
}

export interface PersonalApproval {
  workerId: string;
  /** The client account number. */
  clientId: string;
  ssoCaid: string;
  changeRequestId: string;
  weid: string;
}

/** Which of them the company keeps. */
export interface OptionalFields {
  /** Left out, it does. */
  nonBinaryGender?: boolean;
  preferredName?: boolean;
  pronoun?: boolean;
}

export interface Photo {
  photoId?: string;
}

/** The user as one who works there. */
export interface OwnWorker {
  workerId: { entityKey: string };
  weid: string;
  /** The client account number. */
  clientId: string;
  /** What the company lets its people do with their own record. */
  employeeAccessData?: { level?: 'EDIT' | 'VIEW' | 'BLOCK' };
}

// Pay, notes and bank changes

/** For those who may see what people earn. */
export interface PersonPay {
  payType?: 'HOURLY' | 'SALARY' | 'CONTRACTOR';
  /** An hour's, a pay period's, or what a job done brings: "24.50". Nobody may have entered it yet. */
  rate?: string;
  lastRaiseDate?: Day;
  nextRaiseDate?: Day;
  /** As somebody has typed it, for whoever may still correct it: until the first payroll with them is submitted. */
  typed?: EnteredPay;
  /** Those by which pay on demand is paid back. */
  earnedWageComponents?: { workerPcId: string; name: string }[];
}
/** What comes off one of the next pays. */
export interface ScheduledDeduction {
  payDate?: Day;
  amount?: string;
}

/** What payroll has to know of somebody, and shows, too. */
export interface WorkerNote {
  id: string;
  text: string;
  author?: string;
  date?: Day;
}

/** Somebody who has yet to approve a change of their own. */
export interface WorkerWithPendingChange {
  workerId: string;
  companyName?: string;
  demographic?: Pick<Demographic, 'firstName' | 'lastName'>;
  communication?: Pick<WorkerCommunication, 'telecom' | 'email'>;
}

// Onboarding

export interface OnboardingSummary {
  /** Left out where there are too many to count. */
  summary?: { notStarted?: number; inProgress?: number };
}

export interface OnboardingWorker {
  worker: {
    caid: string;
    weid: string;
    id?: string;
    hireDate?: Day;
    partyName?: { firstName?: string; lastName?: string };
  };
  /** With the employer organisation's tasks, or with forms on paper. Left out, all is done in the portal. */
  workerType?: 'PEO' | 'PAPER_ONBOARDING';
  onboardingStatus?: { complete?: boolean; progress?: { completed?: number; total?: number; percentComplete?: number } };
}

/** Of somebody new. */
export interface WorkerTask {
  id: string;
  taskType: OneOf<typeof workerTaskTypes> | (string & {});
  workerTaskStatus?: 'NOT_STARTED' | 'COMPLETED' | (string & {});
  createdDate?: Instant;
  completedDate?: Instant;
}

// Learning

export type TrainingType = 'Program' | 'Course' | 'LiveCourse';

export interface Training {
  id: string;
  title?: string;
  trainingType?: TrainingType;
  liveTraining?: boolean;
  /** Of a live training its date and time, once its session is chosen. */
  dueDate?: Instant | null;
  completedDate?: Instant | null;
  assignedDate?: Instant;
  /** From 0 to 1. */
  progress?: number;
  state?: 'complete' | 'active' | (string & {});
}

export interface Trainings {
  trainings: Training[];
  /** The learning system doesn't know the learner yet, or the company. */
  userNotFound?: boolean;
  clientNotFound?: boolean;
}

/** What the user may do with the trainings of a company's people. */
export type TrainingAuthorities = Partial<Record<'VIEW_TRAININGS' | 'ENROLL_TRAININGS', boolean>>;

/** By which the learning system knows the company. */
export interface ExternalIds {
  caid: string;
  externalIds?: { bridgeLms?: string; api?: string };
}

/** What can be assigned. */
export interface OfferedTraining {
  id: string;
  title?: string;
  updatedAt?: Instant;
  dueDateType?: 'fixed' | 'relative';
  defaultDueOnDate?: Day | null;
  defaultDaysUntilDue?: number | null;
}

export interface TrainingAssignment {
  trainingType: TrainingType;
  trainingId: string;
}
