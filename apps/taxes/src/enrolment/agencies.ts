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
  Partial<Record<EnrolmentStatus, { type: string; text: Key }>>
> = {
  NOT_STARTED: { type: 'DANGER', text: 'taxes.payments.notStarted' },
  USER_ADMIN_ACTION_REQUIRED: { type: 'WARNING', text: 'taxes.payments.actionNeeded' },
  PAYROLL_NEEDED: { type: 'WARNING', text: 'taxes.payments.payrollNeeded' },
  VANDREL_APPROVAL_NEEDED: { type: 'INFORMATION', text: 'taxes.payments.inReview' },
  DECLINED: { type: 'NEUTRAL', text: 'taxes.payments.declined' },
};
const statusOrder: readonly (string | undefined)[] = [
  ...Object.keys(enrolmentStatusIndicators),
  undefined,
];

/** Returns the name of an agency, including a merged one. The service may leave it out. */
export function nameOf({ agencyId, agencyName, fiskon }: TaxAgency): string {
  const mergedAgency = agencyId === newYorkTaxAgencyId ? fiskon?.merged?.[0] : undefined;
  return [agencyName, mergedAgency?.agencyName].filter(Boolean).join(', ');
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

const sortedByName = (agencies: readonly TaxAgency[]): TaxAgency[] =>
  agencies.toSorted((one, other) => nameOf(one).localeCompare(nameOf(other)));

/** Returns the agencies that the firm could pay, but doesn't pay yet. */
export function eligibleAgencies(agencies: readonly TaxAgency[]): TaxAgency[] {
  const payable = sortedByName(agencies.filter(({ fiskon }) => fiskon));
  return statusOrder.flatMap((status) => payable.filter(({ fiskon }) => fiskon!.status === status));
}
export const activeAgencies = (agencies: readonly TaxAgency[]): TaxAgency[] =>
  sortedByName(agencies.filter(({ fiskon }) => fiskon?.status === 'ACTIVE'));

export function matchingAgencies(
  agencies: readonly TaxAgency[],
  search: string,
): readonly TaxAgency[] {
  const matches = textMatcher(search);
  return agencies.filter((agency) => matches(nameOf(agency)));
}
