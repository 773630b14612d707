import type { ComponentPermissions } from '@vandrel/framework/entitlements';
import { isMasked, type Rights, rightCodes, rightsOf } from '@vandrel/framework/rights';
import { caidOf } from '../account-number/account-number';

export const payRightCodes = {
  ...rightCodes,
  overrides: 'V1_PAYROLL_OVERRIDES',
  calculated: 'V1_EARNING_DEDUCTIONS_CALC',
  totals: 'V1_COMPANY_CALCULATED_AMOUNTS_TOTALS',
  taxIds: 'V1_SSN_FEDERAL_ID',
  /** Granted to whoever has the newer of the two sets of rights. */
  version: 'V1_PAYROLL',
} as const;

/** Calls name the company that they are about in one of two ways. */
export const rightsTo = ({
  clientId,
  clientAcctNbr = clientId,
}: {
  clientId?: unknown;
  clientAcctNbr?: unknown;
}): Promise<Rights<keyof typeof payRightCodes>> => rightsOf(caidOf(`${clientAcctNbr}`), payRightCodes);

/** What several payees get together is hidden with the pay that it is made of. Only the newer rights have one of its own for it. */
export const areTotalsMasked = (pay: readonly ComponentPermissions[], totals: ComponentPermissions, isNewer: boolean): boolean =>
  pay.some(isMasked) || (isNewer && (isMasked(totals) || !(totals.enabled || totals.enableFull)));
