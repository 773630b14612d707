/*
 * Gathers what a return needs from the sandbox's data: the employer from its company profile, and
 * the people and money from the census and the entries of their accounts. Days are compared as ISO
 * texts, whose alphabetical order is also their order in time. Amounts stay in whole cents, and
 * money that leaves the plan has a minus sign in the entries, which is turned around in the
 * result.
 */
import { addDays, type Day } from '@vandrel/core/day';
import type { World } from '@vandrel/sandbox/world';
import { partition, sumBy } from 'es-toolkit';
import { employmentStatuses } from '../../src/shared/codes';
import { balanceOn } from '../accounts/activity';
import type { LedgerEntry } from '../accounts/ledger';
import type { CensusDetails } from '../details';
import { censusOf, type Employer } from '../plans';

/** An amount on the first and on the last day of the year, in cents. */
interface YearAmounts {
  begin: number;
  end: number;
}

/** The data about an employer and its plan that the firm fills into a return. */
export interface PlanFacts {
  planName: string;
  employer: {
    name: string;
    taxId: string;
    businessCode: string;
    phone: string;
    street: string;
    city: string;
    state: string;
    zip: string;
  };
  people: {
    atFirst: number;
    active: number;
    withAccount: number;
    /** Employees who left, and their vested balance in cents. */
    left: { employeeNumber: number; details: CensusDetails; vested: number }[];
  };
  balances: YearAmounts;
  loans: YearAmounts;
  /** In cents, for the whole year. */
  employerContributions: number;
  ownContributions: number;
  /**
   * Only money that came in; rollovers to the outside count as withdrawals.
   */
  rollovers: number;
  withdrawals: number;
  fees: number;
}

const isOfEmployer = ({ source }: LedgerEntry) =>
  source === 'employerMatch' || source === 'profitSharing';
const isOfLoan = ({ activity }: LedgerEntry) =>
  activity === 'LOANS' || activity === 'LOAN_REPAYMENTS';

export function factsOf(world: World, employer: Employer, year: number): PlanFacts {
  const { company, companyName, parent } = employer;
  const { profile } = world.book('company', company ?? parent);
  const { taxpayerIdNumber = '', phoneNumber = '', industryCode = '' } = profile.demographics('en');
  const { addressLine1, city, countrySubdivision, usPostalCodeComponents } =
    profile.legalAddress.clientPostalAddress;

  const { accounts, members, today } = censusOf(world, employer);
  const lastDayBefore = `${year - 1}-12-31`;
  // The earlier of the year's end and today. If today is 2024-06-15, the facts for 2024 stop on
  // that day.
  const lastDay: Day = [`${year}-12-31`, today()].sort()[0]!;
  const people = members.map((member) => {
    const { employeeNumber, details } = member;
    const account = accounts.accountOf(member);
    // Without a termination date, a terminated employee counts as having left, because an empty
    // text sorts before any day.
    const hasLeft =
      details.employmentStatus === employmentStatuses.TERMINATED &&
      (details.terminationDate ?? '') <= lastDay;
    const { entries } = account;
    const [employerEntries, ownEntries] = partition(entries, isOfEmployer);
    // Vesting applies to the employer's money alone. With 50000 cents of their own, 20001 from the
    // employer and a vested share of 0.4, someone has 50000 + 8000 = 58000 vested cents.
    const vestedEmployerMoney = balanceOn(lastDay, employerEntries) * account.vestedOn(lastDay);
    const vested = balanceOn(lastDay, ownEntries) + Math.round(vestedEmployerMoney);
    return { employeeNumber, details, hasLeft, entries, vested };
  });
  const entries = people.flatMap((one) => one.entries);
  const isHiredBy = (day: Day, { details }: { details: CensusDetails }) =>
    (details.hireDate ?? '') <= day;
  // The first bound is exclusive and the last inclusive, so entries of December 31 belong to the
  // year that ends on that day.
  const entriesOfYear = entries.filter(({ day }) => day > lastDayBefore && day <= lastDay);
  const sumOf = (
    activity: LedgerEntry['activity'],
    isCounted: (entry: LedgerEntry) => boolean = () => true,
  ) => {
    const counted = entriesOfYear.filter(
      (entry) => entry.activity === activity && isCounted(entry),
    );
    return sumBy(counted, ({ cents }) => cents);
  };
  const lentOn = (day: Day) => {
    // A loan takes money out of the account and repayments bring it back: -100000 and 30000 leave
    // 70000 owed. If more was repaid than lent, the result is 0.
    const loanEntries = entries.filter((entry) => isOfLoan(entry) && entry.day <= day);
    return Math.max(0, -sumBy(loanEntries, ({ cents }) => cents));
  };

  // Withdrawals join two kinds of entries: -5000 withdrawn and -2000 rolled over to the outside
  // give 7000. The business code is filled up with zeros on the right, so '7225' becomes '722500',
  // and the tax ID gets its hyphen after two digits.
  return {
    planName: `${companyName} 401(k) Plan`,
    employer: {
      name: companyName,
      taxId: taxpayerIdNumber.replace(/^(\d\d)/, '$1-'),
      businessCode: industryCode.padEnd(6, '0'),
      phone: phoneNumber,
      street: addressLine1,
      city,
      state: countrySubdivision.replace('US-', ''),
      zip: usPostalCodeComponents?.zip ?? '',
    },
    people: {
      atFirst: people.filter((one) => isHiredBy(addDays(lastDayBefore, 1), one)).length,
      active: people.filter((one) => !one.hasLeft && isHiredBy(lastDay, one)).length,
      withAccount: people.filter((one) => balanceOn(lastDay, one.entries) > 0).length,
      left: people.filter(({ hasLeft }) => hasLeft),
    },
    balances: { begin: balanceOn(lastDayBefore, entries), end: balanceOn(lastDay, entries) },
    loans: { begin: lentOn(lastDayBefore), end: lentOn(lastDay) },
    employerContributions: sumOf('CONTRIBUTIONS', isOfEmployer),
    ownContributions: sumOf('CONTRIBUTIONS', (entry) => !isOfEmployer(entry)),
    rollovers: sumOf('ROLLOVERS', ({ cents }) => cents > 0),
    withdrawals: -sumOf('WITHDRAWALS') - sumOf('ROLLOVERS', ({ cents }) => cents < 0),
    fees: -sumOf('FEES'),
  };
}
