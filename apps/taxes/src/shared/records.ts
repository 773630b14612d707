import type { Day } from '@vandrel/core/day';

/** What the tax offices still want, and how much of it. What is settled is left out. */
export interface TaxTask {
  /** One of `taskTypes`. */
  type: string;
  count: number;
}

/** A day by which something is due, or on which offices are closed. */
export interface UpcomingDate {
  /** Such as "LABOUR_DAY" or "Q1_DEADLINE": those that have a label are in the texts, others may come. */
  name: string;
  /** One of `dateTypes`; any other is a plain date. */
  dateType?: string;
  actualDate: Day;
  /** Where a holiday is kept on another day. */
  observedDate?: Day;
  isBankHoliday?: boolean;
  isVandrelHoliday?: boolean;
}

/** What somebody does for a living, by the government's list. */
export interface Occupation {
  code: string;
  /** As users read it: "51-3011". */
  formattedCode: string;
  name: string;
  description?: string;
  occupationSynonyms?: { alterName: string }[];
}
/** Somebody may be registered in two states, and lack a code in both: that makes two entries. */
export interface WorkerWithoutCode {
  caid: string;
  employeeId?: string;
  photoId?: string;
  jobTitle?: string;
  demographic: { displayFirstName?: string; displayLastName?: string };
  /** `state`: where they are registered, like "Ohio". */
  workerSOCCode: { workerId: string; regId: string; state?: string };
}
export interface CodeGiven {
  workers: { workerId: string; suiRegId: string }[];
  occupationCode: string;
}

export interface WorkerWithoutNumber {
  weid: string;
  /** Without one nobody can be reminded. */
  employeeId?: string;
  displayFirstName?: string;
  displayLastName?: string;
  photoId?: string;
  isMissingSSNReminderOn?: boolean;
}

/** What a tax office has fined the company for. It can be followed here, not settled. */
export interface Penalty {
  id: string;
  /** "Closed", in whatever case, once it is settled. */
  status: string;
  agencyName?: string;
  taxName?: string;
  /** "Q3 2026". */
  period?: string;
  /** In dollars. */
  amount?: string;
  createdDate: Day;
  lastModifiedDate?: Day;
}

/** A part of what a company sees to in each quarter. */
export interface ChecklistItem {
  /** By which its instructions are found: one of `checklistItems`, or another one without any. */
  itemName: string;
  title?: string;
  subtitle?: string;
  /** One of `itemStatuses`. */
  itemChecked?: string;
}
