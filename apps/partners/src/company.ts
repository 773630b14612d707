import { DataError } from '@vandrel/framework/errors';
import {
  type ClientSelectionItem,
  type GlobalState,
  workingCompany,
} from '@vandrel/framework/global-state';
import { isStaff } from '@vandrel/framework/runtime-config';

export function caidOf(company: ClientSelectionItem | undefined): string {
  if (company?.caid) return company.caid;
  throw new DataError(
    `Unable to determine the caid for the ${isStaff() ? 'internal' : 'external'} user`,
  );
}

export const getQelSSOCaid = (state: GlobalState): string => caidOf(workingCompany(state));
