import { addDays, type Day } from '@vandrel/core/day';
import type { World } from '@vandrel/sandbox/world';
import { partition, sumBy } from 'es-toolkit';
import { employmentStatuses } from '../../src/shared/codes';
import { balanceOn } from '../accounts/activity';
import type { LedgerEntry } from '../accounts/ledger';
import type { CensusDetails } from '../details';
import { censusOf, type Employer } from '../plans';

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
  /** In cents, on the first and on the last day of the year. */
  balances: readonly [number, number];
  loans: readonly [number, number];
  /** In cents, for the whole year. */
  employerContributions: number;
  ownContributions: number;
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
  const eve = `${year - 1}-12-31`;
  const last: Day = [`${year}-12-31`, today()].sort()[0]!;
  const people = members.map((member) => {
    const { employeeNumber, details } = member;
    const account = accounts.accountOf(member);
    const hasLeft =
      details.employmentStatus === employmentStatuses.TERMINATED &&
      (details.terminationDate ?? '') <= last;
    const { entries } = account;
    const [theirs, given] = partition(entries, (entry) => !isOfEmployer(entry));
    const vested =
      balanceOn(last, theirs) + Math.round(balanceOn(last, given) * account.vestedOn(last));
    return { employeeNumber, details, hasLeft, entries, vested };
  });
  const entries = people.flatMap((one) => one.entries);
  const isSince = ({ details: { hireDate = '' } }: { details: CensusDetails }, day: Day) =>
    hireDate <= day;
  const moved = (
    activity: LedgerEntry['activity'],
    isMeant: (entry: LedgerEntry) => boolean = () => true,
  ) =>
    sumBy(entries, (entry) =>
      entry.activity === activity && entry.day > eve && entry.day <= last && isMeant(entry)
        ? entry.cents
        : 0,
    );
  const lentOn = (day: Day) =>
    Math.max(
      0,
      -sumBy(entries, (entry) => (isOfLoan(entry) && entry.day <= day ? entry.cents : 0)),
    );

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
      atFirst: people.filter((one) => isSince(one, addDays(eve, 1))).length,
      active: people.filter((one) => !one.hasLeft && isSince(one, last)).length,
      withAccount: people.filter((one) => balanceOn(last, one.entries) > 0).length,
      left: people.filter(({ hasLeft }) => hasLeft),
    },
    balances: [balanceOn(eve, entries), balanceOn(last, entries)],
    loans: [lentOn(eve), lentOn(last)],
    employerContributions: moved('CONTRIBUTIONS', isOfEmployer),
    ownContributions: moved('CONTRIBUTIONS', (entry) => !isOfEmployer(entry)),
    rollovers: moved('ROLLOVERS', ({ cents }) => cents > 0),
    withdrawals: -moved('WITHDRAWALS') - moved('ROLLOVERS', ({ cents }) => cents < 0),
    fees: -moved('FEES'),
  };
}
