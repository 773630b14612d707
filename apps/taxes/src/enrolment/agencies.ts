import { textMatcher } from '@vandrel/core/search-text';
import type { EnrolmentStatus, TaxAgency } from '../shared/agency-records';
import type { Key } from './texts/en';

/** This agency has its own rules: a program for large payers, and the merged office of a city. */
export const newYorkTaxAgencyId = 'NY-TAX';

/**
 * The color and text of each status before the firm pays the agency. Agencies that need an action
 * of the user come first.
 */
export const enrolmentStatusIndicators: Readonly<
  Partial<Record<EnrolmentStatus, readonly [look: string, text: Key]>>
> = {
  NOT_STARTED: ['DANGER', 'taxes.payments.notStarted'],
  USER_ADMIN_ACTION_REQUIRED: ['WARNING', 'taxes.payments.actionNeeded'],
  PAYROLL_NEEDED: ['WARNING', 'taxes.payments.payrollNeeded'],
  VANDREL_APPROVAL_NEEDED: ['INFORMATION', 'taxes.payments.inReview'],
  DECLINED: ['NEUTRAL', 'taxes.payments.declined'],
};
const order: readonly (string | undefined)[] = [
  ...Object.keys(enrolmentStatusIndicators),
  undefined,
];

/** Returns the name of an agency, including a merged one. The service may leave it out. */
export function nameOf({ agencyId, agencyName, fiskon }: TaxAgency): string {
  const joined = agencyId === newYorkTaxAgencyId ? fiskon?.merged?.[0] : undefined;
  return [agencyName, joined?.agencyName].filter(Boolean).join(', ');
}

/**
 * True if the company's number is missing, without which the firm can't pay. Services that never
 * send numbers don't count.
 */
export const lacksNumber = ({
  taxpayerIdNumber,
  taxpayerIdName,
  validFormatMasks,
}: TaxAgency): boolean =>
  !taxpayerIdNumber && (taxpayerIdName !== undefined || validFormatMasks !== undefined);

const byName = (agencies: readonly TaxAgency[]): TaxAgency[] =>
  agencies.toSorted((one, other) => nameOf(one).localeCompare(nameOf(other)));

/** Returns the agencies that the firm could pay, but doesn't pay yet. */
export function eligibleAgencies(agencies: readonly TaxAgency[]): TaxAgency[] {
  const named = byName(agencies.filter(({ fiskon }) => fiskon));
  return order.flatMap((status) => named.filter(({ fiskon }) => fiskon!.status === status));
}
export const activeAgencies = (agencies: readonly TaxAgency[]): TaxAgency[] =>
  byName(agencies.filter(({ fiskon }) => fiskon?.status === 'ACTIVE'));

export function matchingAgencies(
  agencies: readonly TaxAgency[],
  search: string,
): readonly TaxAgency[] {
  const isMeant = textMatcher(search);
  return agencies.filter((agency) => isMeant(nameOf(agency)));
}
