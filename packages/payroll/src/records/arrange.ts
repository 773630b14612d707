/**
 * The properties by which payees can be filtered. "CHECK" is whether they have a check in this
 * payroll.
 */
export type FilterKey =
  'CHECK' | 'PAY_TYPE' | 'SHIFT' | 'PAY_FREQUENCY' | 'LOCATION' | 'POSITION' | 'ORGANIZATION';

/**
 * One condition of a filter. If several have the same key, one of them must match. Every key must
 * match.
 */
export interface FilterCriterion {
  key: FilterKey;
  value: string;
  /** The name at the time when it was selected. */
  displayName: string;
}

/** A filter that a company has saved under a name. */
export interface FilterGroupRecord {
  id: { entityKey: string };
  displayName: string;
  criteria: FilterCriterion[];
}

export interface ClientEntry {
  id: string;
  name: string;
}

/** How a company enters time. If it is missing, users decide themselves. */
export interface ClientPreferences {
  minutesPreference?: boolean;
}

export interface AvatarRecord {
  workerPK: string;
  imgGuid: string;
}
