import { guardedFields, peopleAdministration } from '@vandrel/people/codes';

/** What rights are given for in a person's record. */
export const recordRights = {
  ...guardedFields,
  people: peopleAdministration,
  pay: 'V1_PAYRATE_SALARY_AMOUNTS',
  notes: 'PAYROLL_WORKER_NOTES',
  talks: 'V1_CONVERSATIONS',
} as const;
export type RecordRight = keyof typeof recordRights;
