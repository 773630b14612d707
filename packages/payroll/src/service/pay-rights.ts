import type { ComponentPermissions } from '@vandrel/framework/entitlements';
import { isMasked, loadRights, type Rights, rightCodes } from '@vandrel/framework/rights';
import { caidOf } from '../account-number/account-number';

export const payRightCodes = {
  ...rightCodes,
  overrides: 'V1_PAYROLL_OVERRIDES',
  calculated: 'V1_EARNING_DEDUCTIONS_CALC',
  totals: 'V1_COMPANY_CALCULATED_AMOUNTS_TOTALS',
  taxIds: 'V1_SSN_FEDERAL_ID',
  /** Granted only to users with the newer of the two sets of rights. */
  version: 'V1_PAYROLL',
} as const;

/**
 * Returns the user's rights for the company of a request. Its account number can have either of two
 * names.
 */
export const rightsTo = ({
  clientId,
  clientAcctNbr = clientId,
}: {
  clientId?: unknown;
  clientAcctNbr?: unknown;
}): Promise<Rights<keyof typeof payRightCodes>> =>
  loadRights(caidOf(`${clientAcctNbr}`), payRightCodes);

/**
 * True if totals are hidden. They are hidden whenever the pay itself is. The newer rights also have
 * a separate right for them.
 */
export const areTotalsMasked = (
  pay: readonly ComponentPermissions[],
  totals: ComponentPermissions,
  isNewer: boolean,
): boolean =>
  pay.some(isMasked) || (isNewer && (isMasked(totals) || !(totals.enabled || totals.enableFull)));
