import { type Day, yearOf } from '@vandrel/core/day';
import { addMonths, lastDayOfMonth, lightFormat, parseISO } from 'date-fns';
import { sumBy } from 'es-toolkit';
import { hceTypes, keyTypes } from '../../src/shared/codes';
import type { Account } from '../accounts/account';
import { bankingDayOnOrBefore } from '../accounts/banking-days';
import type { Deposit } from '../accounts/deposits';
import type { LedgerEntry } from '../accounts/ledger';
import type { Census } from '../census';
import type { Member } from '../member';
import type { Payrolls } from './payrolls';

export type Period = readonly [first: Day, last: Day];
export const periodOfYear = (year: number): Period => [`${year}-01-01`, `${year}-12-31`];

/** How a period is written for each frequency: "2025", "2025-Q3" and "2025-11". */
const forms = {
  annual: { form: /^(\d{4})$/, months: 12 },
  quarterly: { form: /^(\d{4})-Q([1-4])$/, months: 3 },
  monthly: { form: /^(\d{4})-(0[1-9]|1[0-2])$/, months: 1 },
} as const;
export function periodFrom(name: unknown, frequency: unknown): Period | undefined {
  if (typeof name !== 'string' || typeof frequency !== 'string' || !Object.hasOwn(forms, frequency))
    return undefined;
  const { form, months } = forms[frequency as keyof typeof forms];
  const [, year, part = 1] = form.exec(name) ?? [];
  if (!year) return undefined;
  const first = addMonths(parseISO(`${year}-01-01`), (Number(part) - 1) * months);
  const last = lastDayOfMonth(addMonths(first, months - 1));
  return [lightFormat(first, 'yyyy-MM-dd'), lightFormat(last, 'yyyy-MM-dd')];
}

/** The legal limit for all contributions to an account in one year, in cents. */
const limits: Readonly<Record<number, number>> = {
  2024: 69_000_00,
  2025: 70_000_00,
  2026: 72_000_00,
};
const latestLimit = Math.max(...Object.values(limits));

/** The pay and contributions of an employee in a plan year, in cents. */
export interface MemberYear {
  account: Account;
  member: Member;
  /** The pay in the requested period, which may be shorter than the year. */
  wages: number;
  wagesOfYear: number;
  /** The employee's own contributions, without catch-up contributions. */
  employeeContributions: number;
  employerMatch: number;
  /** All employer contributions except the match. */
  profitSharing: number;
  /** The part of the employer's contributions that corrects a failed test. */
  qualified: number;
  limit: number;
  /** How much can still be added before the limit is reached. */
  room: number;
  isHighlyPaid: boolean;
  isKey: boolean;
}

type Moved = Pick<
  LedgerEntry | Deposit,
  'day' | 'activity' | 'kind' | 'source' | 'cents' | 'planYear'
>;

export function memberYearOf(
  member: Member,
  census: Census,
  payrolls: Payrolls,
  year: number,
  period = periodOfYear(year),
): MemberYear {
  const account = census.accounts.accountOf(member);
  const { entries, environment } = account;
  // Contributions that haven't arrived yet count, too.
  const coming = environment.deposits
    .depositsOf(account.employeeNumber)
    .filter(({ day }) => bankingDayOnOrBefore(day) > environment.today);
  const own = [...entries, ...coming].filter(
    ({ day, planYear = yearOf(day), activity, kind }: Moved) =>
      planYear === year && (activity === 'CONTRIBUTIONS' || kind === 'refund'),
  );
  const sumOf = (...sources: Moved['source'][]) =>
    sumBy(own, ({ source, cents }) => (sources.includes(source) ? cents : 0));
  const employeeContributions = sumOf('preTax', 'roth');
  const employerMatch = sumOf('employerMatch');
  const profitSharing = sumOf('profitSharing');
  const wagesOfYear = payrolls.paidIn(account, periodOfYear(year)).salary;
  const limit = Math.min(limits[year] ?? latestLimit, wagesOfYear);
  const { hceType = hceTypes.NON_HCE, keyType = keyTypes.NON_KEY } = member.classesIn(year);
  return {
    account,
    member,
    wagesOfYear,
    employeeContributions,
    employerMatch,
    profitSharing,
    limit,
    wages: payrolls.paidIn(account, period).salary,
    qualified: sumBy(own, ({ kind, source, cents }) =>
      kind === 'qnec' && source === 'profitSharing' ? cents : 0,
    ),
    room: Math.max(0, limit - employeeContributions - employerMatch - profitSharing),
    isHighlyPaid: hceType !== hceTypes.NON_HCE,
    isKey: keyType !== keyTypes.NON_KEY,
  };
}

export interface EligibleMembers {
  people: MemberYear[];
  /** Employees whose data is incomplete, so their eligibility is unknown. */
  missing: Member[];
}
/** Returns the employees who can get a part of an employer contribution for that period. */
export function eligibleMembersIn(
  census: Census,
  payrolls: Payrolls,
  period: Period,
): EligibleMembers {
  const { isLastDayRuleRequired } = census.accounts.terms.summary.contributionAndVesting ?? {};
  const [first, last] = period;
  const present = census.members.filter((member) => {
    const {
      excludeType = 'NONE',
      hireDate = first,
      terminationDate,
      employmentStatus,
    } = member.standing.details;
    const lastEmployedDay = terminationDate ?? (employmentStatus === 'TERMINATED' ? '' : '9999');
    const hasToBeEmployedOn = isLastDayRuleRequired ? last : first;
    return excludeType === 'NONE' && hireDate <= last && lastEmployedDay >= hasToBeEmployedOn;
  });
  const missing = present.filter(({ worker }) => worker.missingInfo);
  const people = present
    .filter(
      (member) => !missing.includes(member) && (member.standing.eligibleFrom ?? '9999') <= last,
    )
    .map((member) => memberYearOf(member, census, payrolls, yearOf(last), period))
    .filter(({ wages }) => wages > 0);
  return { people, missing };
}
