/** What a payee is chosen by: "CHECK" says whether they have one in this payroll, the others what the company knows of them. */
export type FilterKey = 'CHECK' | 'PAY_TYPE' | 'SHIFT' | 'PAY_FREQUENCY' | 'LOCATION' | 'POSITION' | 'ORGANIZATION';

/** Of several with one key any will do; of several keys each has to be met. */
export interface FilterCriterion {
  key: FilterKey;
  value: string;
  /** As it was called when it was chosen. */
  displayName: string;
}

/** A choice of payees that a company has given a name. */
export interface FilterGroupRecord {
  id: { entityKey: string };
  displayName: string;
  criteria: FilterCriterion[];
}

/** One of the shifts, locations or the like that a company has. */
export interface ClientEntry {
  id: string;
  name: string;
}

/** How a company enters time. Left out, everybody does as they like. */
export interface ClientPreferences {
  minutesPreference?: boolean;
}

/** The photo of a worker. */
export interface AvatarRecord {
  workerPK: string;
  imgGuid: string;
}
