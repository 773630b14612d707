/** What the performance service and the page call by the same names. */

export const reviewerTypes = ['self', 'manager', 'peer'] as const;
/** By which additional reminders name them. */
export const reviewerTypeIds = { self: 1, manager: 2, peer: 3 } as const;

/** When a review takes place: at days of its own, or around a day of each person’s. */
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

/** Reviews that are to come count as active, too; closed are those whose time is over, and imported ones. */
export const reviewStates = { active: 'Active', closed: 'Closed' } as const;

export const assessmentStatuses = {
  upcoming: 'upcoming',
  notStarted: 'notStarted',
  inProgress: 'inProgress',
  completed: 'completed',
  migrated: 'migrated',
} as const;

/** Whatever somebody says of a review is said. */
export const isDone = ({ assessmentStatusId: status }: { assessmentStatusId?: string }): boolean =>
  status === assessmentStatuses.completed || status === assessmentStatuses.migrated;

/** Stands for no end. */
export const noEndDay = '9999-12-31';
/** The scoring method of whoever has chosen none. */
export const defaultScoringMethodId = 1;
