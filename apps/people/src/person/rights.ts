import { rightCodes } from '@vandrel/framework/rights';
import { guardedFieldRights, peopleAdministrationRight } from '@vandrel/people/codes';

export const recordRights = {
  ...guardedFieldRights,
  ...rightCodes,
  people: peopleAdministrationRight,
} as const;
export type RecordRight = keyof typeof recordRights;
