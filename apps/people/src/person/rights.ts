import { rightCodes } from '@vandrel/framework/rights';
import { guardedFields, peopleAdministration } from '@vandrel/people/codes';

/** What rights are given for in a person's record. */
export const recordRights = {
  ...guardedFields,
  ...rightCodes,
  people: peopleAdministration,
} as const;
export type RecordRight = keyof typeof recordRights;
