import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import type { EnteredAddress, EnteredPay } from '../adding/adding';
import type { ethnicOrigins, genderIdentities, workerTaskTypes } from '../codes/codes';

/** A date and time, such as "2026-03-05T14:00:00.000Z". */
export type Instant = string;

/**
 * The legal and the preferred name of a person. Some services send the legal name as `firstName`
 * and `lastName`.
 */
export interface PersonName {
  givenName?: string;
  familyName?: string;
  firstName?: string;
  lastName?: string;
  displayFirstName?: string;
  displayLastName?: string;
}

/** An employee or contractor, with the data that lists and headers show. */
export interface WorkerResource {
  caid: string;
  weid: string;
  /** The id of the person in the company's payroll. */
  workerId: string;
  /** Missing for some people. */
  employeeId?: string;
  /**
   * Some services send "INDEPENDENT_CONTRACTOR" or "COMPANY_CONTRACTOR". Use `isContractor` to
   * check it.
   */
  workerType?: 'EMPLOYEE' | 'CONTRACTOR' | (string & {});
  /** True for a contractor that is a company. It has a `companyName`. */
  companyContractor?: boolean;
  companyName?: string;
  name?: PersonName;
  currentStatus?: {
    statusType?: 'ACTIVE' | 'LEAVE' | 'TERMINATED' | 'TRANSFERRED' | 'PENDING' | (string & {});
  };
  photoId?: string;
  jobTitle?: string;
  organizationUnit?: string;
  hireDate?: Day;
  /** Only sent for a single person, not in lists. */
  supervisor?: { weid: string; name?: PersonName };
}

/** A user of the portal. */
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

/** A company whose people the user may see. */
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
  /**
   * Masked as "****-03-14" or "****-**-**" if the user may not see all of it. In the page, hidden
   * values are null, here and below.
   */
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
  /** The default is the United States. */
  country?: string;
  poBoxIndicator?: boolean;
  /** If missing, it is the delivery address. */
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
  /** Some services send a list, others an object with a name for each address. */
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

/** Masked as "***-**-2300" or "***-**-****" if the user may not see all of it. */
export interface TaxIdentification {
  type: 'SSN' | 'FEIN';
  id: string | null;
}

/** A person's data from one change to the next. */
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
 * A person's data with all past and future changes. Values that the user may not see are missing,
 * or have asterisks in place of digits. Users see all of their own data.
 */
export interface PersonalData {
  /** Without a `weid`, the person is a user but not an employee. */
  identity: { weid?: string; ueid?: string };
  user?: UserRecord;
  /**
   * The records by the day from which they are valid. The key of the first one is `firstRecordDay`.
   */
  workerEffectivity?: Record<Day, WorkerRecord>;
}

/** The changed fields only. */
export interface PersonalChange {
  /**
   * The day from which new legal names and addresses are valid. Later changes aren't affected. The
   * default is today at the company.
   */
  effectiveDate?: Day;
  firstName?: string;
  lastName?: string;
  companyName?: string;
  /** All digits. */
  taxId?: string;
  birthDate?: Day;
  /** The home address. It is also the delivery address, unless the record has a separate one. */
  address?: EnteredAddress;
  deliveryAddress?: EnteredAddress;
  /** An empty string removes the value. */
  preferredFirstName?: string;
  preferredLastName?: string;
  pronoun?: string;
  /** If the person has no user account yet, they get an invitation at a new address. */
  personalEmail?: string;
  workEmail?: string;
  mobilePhone?: string;
}
/** The data on official documents. Changes may need an approval. */
export interface OfficialData
  extends Pick<PersonalChange, 'firstName' | 'lastName' | 'companyName'> {
  taxId?: string | null;
  birthDate?: Day | null;
  address?: PostalAddress;
  deliveryAddress?: PostalAddress;
}
/** The result of a change: the saved data, and the part that needs an approval. */
export interface SavedPersonal {
  personal?: PersonalData;
  changeRequest?: PersonalChangeRequest;
}

/** A change that needs an approval. The record can't be changed until somebody has decided. */
export interface PersonalChangeRequest {
  id: string;
  requestedBy?: string;
  requestedOn?: Instant;
  effectiveDate?: Day;
  /** The requested and the current data. Only the last digits of numbers are shown. */
  wished?: OfficialData;
  present?: OfficialData;
  /**
   * Whether the user can approve the change. Users can't approve their own requests. If missing,
   * only the service knows.
   */
  mayApprove?: boolean;
  /**
   * True if the user has requested the change. A new change of the same data then replaces it, and
   * saving the current values withdraws it.
   */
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

/** The optional fields that a company uses. */
export interface OptionalFields {
  /** The default is true. */
  nonBinaryGender?: boolean;
  preferredName?: boolean;
  pronoun?: boolean;
}

export interface PhotoReference {
  photoId?: string;
}

/** The user's own employee record. */
export interface OwnWorker {
  workerId: { entityKey: string };
  weid: string;
  /** The client account number. */
  clientId: string;
  /** What employees of this company can do with their own record. */
  employeeAccessData?: { level?: 'EDIT' | 'VIEW' | 'BLOCK' };
}

// Pay, notes and bank changes

/** Only for users who may see pay. */
export interface PersonPay {
  payType?: 'HOURLY' | 'SALARY' | 'CONTRACTOR';
  /**
   * The amount per hour, per pay period or per finished job, such as "24.50". Missing if it wasn't
   * entered yet.
   */
  rate?: string;
  lastRaiseDate?: Day;
  nextRaiseDate?: Day;
  /**
   * The pay as it was entered. Only sent to users who can still correct it, which is possible until
   * the person's first payroll is submitted.
   */
  typed?: EnteredPay;
  /** The deductions with which the person pays back wages that they have received early. */
  earnedWageComponents?: { workerPcId: string; name: string }[];
}
/** A deduction from one of the next paychecks. */
export interface ScheduledDeduction {
  payDate?: Day;
  amount?: string;
}

/** A note about a person. Payroll shows it, too. */
export interface WorkerNote {
  id: string;
  text: string;
  author?: string;
  date?: Day;
}

/** A person who still has to approve a change of their own data. */
export interface WorkerWithPendingChange {
  workerId: string;
  companyName?: string;
  demographic?: Pick<Demographic, 'firstName' | 'lastName'>;
  communication?: Pick<WorkerCommunication, 'telecom' | 'email'>;
}

// Onboarding

export interface OnboardingSummary {
  /** Missing if there are too many people to count. */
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
  /**
   * `PEO` adds the tasks of the professional employer organization. `PAPER_ONBOARDING` means that
   * forms are signed on paper. If missing, everything is done in the portal.
   */
  workerType?: 'PEO' | 'PAPER_ONBOARDING';
  onboardingStatus?: {
    complete?: boolean;
    progress?: { completed?: number; total?: number; percentComplete?: number };
  };
}

/** A task of a new employee. */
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
  /** For a live training, the date and time of the chosen session. */
  dueDate?: Instant | null;
  completedDate?: Instant | null;
  assignedDate?: Instant;
  /** From 0 to 1. */
  progress?: number;
  state?: 'complete' | 'active' | (string & {});
}

export interface Trainings {
  trainings: Training[];
  /** The learning system doesn't know this person or this company yet. */
  userNotFound?: boolean;
  clientNotFound?: boolean;
}

/** What the user can do with the trainings of a company's people. */
export type TrainingAuthorities = Partial<Record<'VIEW_TRAININGS' | 'ENROLL_TRAININGS', boolean>>;

/** The ids of the company in the learning system. */
export interface ExternalIds {
  caid: string;
  externalIds?: { bridgeLms?: string; api?: string };
}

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
