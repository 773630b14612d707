import { textMatcher } from '@vandrel/core/search-text';
import type { EnrolmentStatus, TaxAgency } from '../shared/agency-records';
import type { Key } from './texts/en';

/** Its program for large payers, and a city’s office that it has taken over, are like nobody else’s. */
export const newYorkTaxAgencyId = 'NY-TAX';

/** What is said of an agency that isn’t paid yet. Those come first that need somebody. */
export const enrolmentStatusIndicators: Readonly<Partial<Record<EnrolmentStatus, readonly [look: string, text: Key]>>> = {
  NOT_STARTED: ['DANGER', 'taxes.payments.notStarted'],
  USER_ADMIN_ACTION_REQUIRED: ['WARNING', 'taxes.payments.actionNeeded'],
  PAYROLL_NEEDED: ['WARNING', 'taxes.payments.payrollNeeded'],
  VANDREL_APPROVAL_NEEDED: ['INFORMATION', 'taxes.payments.inReview'],
  DECLINED: ['NEUTRAL', 'taxes.payments.declined'],
};
const order: readonly (string | undefined)[] = [...Object.keys(enrolmentStatusIndicators), undefined];

/** Also of an agency that the service hasn’t named. */
export function nameOf({ agencyId, agencyName, fiskon }: TaxAgency): string {
  const joined = agencyId === newYorkTaxAgencyId ? fiskon?.merged?.[0] : undefined;
  return [agencyName, joined?.agencyName].filter(Boolean).join(', ');
}

/** Under no number nobody can pay it. A service that says nothing of numbers hasn’t said that it’s missing. */
export const lacksNumber = ({ taxpayerIdNumber, taxpayerIdName, validFormatMasks }: TaxAgency): boolean =>
  !taxpayerIdNumber && (taxpayerIdName !== undefined || validFormatMasks !== undefined);

const byName = (agencies: readonly TaxAgency[]): TaxAgency[] => agencies.toSorted((one, other) => nameOf(one).localeCompare(nameOf(other)));

/** Those that the firm could pay, and doesn’t yet. */
export function eligibleAgencies(agencies: readonly TaxAgency[]): TaxAgency[] {
  const named = byName(agencies.filter(({ fiskon }) => fiskon));
  return order.flatMap((status) => named.filter(({ fiskon }) => fiskon!.status === status));
}
export const activeAgencies = (agencies: readonly TaxAgency[]): TaxAgency[] =>
  byName(agencies.filter(({ fiskon }) => fiskon?.status === 'ACTIVE'));

/** Whose name holds every word, wherever it stands. */
export function matchingAgencies(agencies: readonly TaxAgency[], search: string): readonly TaxAgency[] {
  const isMeant = textMatcher(search);
  return agencies.filter((agency) => isMeant(nameOf(agency)));
}
