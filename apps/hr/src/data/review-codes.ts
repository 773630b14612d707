/** The codes that the performance service uses for reviews. */

export const reviewerTypes = ['self', 'manager', 'peer'] as const;
/** The IDs of the reviewer types in additional reminders. */
export const reviewerTypeIds = { self: 1, manager: 2, peer: 3 } as const;

/** When a review takes place: on fixed days, or relative to each employee's hire date. */
export const scheduleTypes = {
  instance: 'instance',
  monthly: 'monthly',
  quarterly: 'quarterly',
  yearly: 'yearly',
  custom: 'custom',
  anniversaryInstance: 'anniversaryInstance',
  anniversaryYearly: 'anniversaryYearly',
  newHire: 'newHire',
} as const;

export const reviewStatuses = {
  upcoming: 'upcoming',
  active: 'active',
  complete: 'complete',
  incomplete: 'incomplete',
  imported: 'imported',
} as const;

/** `active` includes upcoming reviews. `closed` includes past and imported ones. */
export const reviewStates = { active: 'Active', closed: 'Closed' } as const;

export const assessmentStatuses = {
  upcoming: 'upcoming',
  notStarted: 'notStarted',
  inProgress: 'inProgress',
  completed: 'completed',
  migrated: 'migrated',
} as const;

/** True if the assessment is complete, here or in the former application. */
export const isDone = ({ assessmentStatusId: status }: { assessmentStatusId?: string }): boolean =>
  status === assessmentStatuses.completed || status === assessmentStatuses.migrated;

/** Stands for "no end". */
export const noEndDay = '9999-12-31';
/** The scoring method of reviews for which no other was chosen. */
export const defaultScoringMethodId = 1;
