import type { Day } from '@vandrel/core/day';

/**
 * A kind of open tax task, with the number of open items. Kinds without open items are left out.
 */
export interface TaxTask {
  /** One of `taskTypes`. */
  type: string;
  count: number;
}

/** A tax deadline or a holiday. */
export interface UpcomingDate {
  /**
   * For example "LABOUR_DAY" or "Q1_DEADLINE". Known names have a label in the texts. The service
   * can send others.
   */
  name: string;
  /** One of `dateTypes`. Any other value means an ordinary date. */
  dateType?: string;
  actualDate: Day;
  /** The day on which a holiday is observed, if it differs from the actual date. */
  observedDate?: Day;
  isBankHoliday?: boolean;
  isVandrelHoliday?: boolean;
}

/** An occupation from the government's list. */
export interface Occupation {
  code: string;
  /** The code as users see it, such as "51-3011". */
  formattedCode: string;
  name: string;
  description?: string;
  occupationSynonyms?: { alterName: string }[];
}
/**
 * A worker without an occupation code in one state. A worker who is registered in two states can
 * have two entries.
 */
export interface WorkerWithoutCode {
  caid: string;
  employeeId?: string;
  photoId?: string;
  jobTitle?: string;
  demographic: { displayFirstName?: string; displayLastName?: string };
  /** `state` is the state where the worker is registered, such as "Ohio". */
  workerSOCCode: { workerId: string; regId: string; state?: string };
}
export interface CodeGiven {
  workers: { workerId: string; suiRegId: string }[];
  occupationCode: string;
}

export interface WorkerWithoutNumber {
  weid: string;
  /** Workers without an id can't be reminded. */
  employeeId?: string;
  displayFirstName?: string;
  displayLastName?: string;
  photoId?: string;
  isMissingSSNReminderOn?: boolean;
}

/** A penalty from a tax agency. Users can follow its status here, but not pay it. */
export interface Penalty {
  id: string;
  /** "Closed" in upper or lower case if the matter is finished. */
  status: string;
  agencyName?: string;
  taxName?: string;
  /** The quarter of the penalty, such as "Q3 2026". */
  period?: string;
  /** In dollars. */
  amount?: string;
  createdDate: Day;
  lastModifiedDate?: Day;
}

/** An item of the company's tax checklist for a quarter. */
export interface ChecklistItem {
  /** One of `checklistItems`, which have instructions, or another name without any. */
  itemName: string;
  title?: string;
  subtitle?: string;
  /** One of `itemStatuses`. */
  itemChecked?: string;
}
