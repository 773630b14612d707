import { addDays, type Day, quarterOf, yearOf } from '@vandrel/core/day';
import { sumBy } from 'es-toolkit';
import type {
  AccountFund,
  Contribution,
  Distribution,
  EmployeeLoans,
  EmployeeOverview,
  Loan,
  RetirementAccount,
  Statement,
} from '../../src/shared/account-records';
import { activities, adviceLevels, hceTypes, type loanObstacles, recordkeeperErrors, rels } from '../../src/shared/codes';
import { link } from '../plans';
import { type Account, quartersBetween } from './account';
import { activityIn, balanceOn, holdingsOn } from './activity';
import { bankingDayUntil } from './banking-days';
import { beneficiariesOf } from './beneficiaries';
import { money } from './cents';
import { type Fund, priceOf } from './funds';
import { type Source, shareOut, shareUnits } from './ledger';

export const fundLinks = ({ fundId, hasNoProspectus, publicTickerSymbol }: Fund) => [
  // What is traded nowhere has no sheet of the exchange's.
  ...(publicTickerSymbol ? [link(rels.factSheet, `/retirement-rem/funds/${fundId}/fact-sheet`)] : []),
  ...(hasNoProspectus ? [] : [link(rels.prospectus, `/retirement-rem/funds/${fundId}/prospectus`)]),
];

/** What each source has come to, and adds up to the balance. */
function balancesBySource({ entries, around }: Account): [source: Source, cents: number][] {
  const { today } = around;
  const sources = [...new Set(entries.map(({ source }) => source))];
  const cents = new Map<Source, number>();
  for (const holding of holdingsOn(today, entries)) {
    const held = sources.map((source) =>
      sumBy(
        entries.filter((entry) => entry.fund === holding.fund && entry.source === source),
        ({ shares }) => shares,
      ),
    );
    const parts = shareOut(holding.cents, held);
    for (const [at, source] of sources.entries()) cents.set(source, (cents.get(source) ?? 0) + parts[at]!);
  }
  return [...cents].filter(([, balance]) => balance > 0);
}
/** The part of it that is theirs for good. */
const vestedOf = (source: Source, account: Account) =>
  source === 'employerMatch' || source === 'profitSharing' ? account.vestedOn(account.around.today) : 1;

function fundsOf({ entries, around, election, standing }: Account): Omit<AccountFund, 'fundId'>[] {
  const { today } = around;
  const held = new Map(holdingsOn(today, entries).map((holding) => [holding.fund, holding]));
  const isInvesting = standing.status === 'ENROLLED' || standing.status === 'ELIGIBLE';
  const elected = new Map(isInvesting ? election.map(({ fund, percent }) => [fund, percent]) : []);
  return [...new Set([...held.keys(), ...elected.keys()])].map((fund) => ({
    description: fund.description,
    publicTickerSymbol: fund.publicTickerSymbol,
    assetClass: fund.assetClass,
    ownedShares: (held.get(fund)?.shares ?? 0) / shareUnits,
    currentBalance: money(held.get(fund)?.cents ?? 0),
    sharePrice: money(priceOf(fund, today)),
    sharePriceAsOfDate: bankingDayUntil(today),
    futureContributionAllocationPercentage: elected.get(fund) ?? 0,
    links: fundLinks(fund),
  }));
}

function increaseOf({ growsYearly, ownRates, around }: Account): RetirementAccount['contributionAutoIncreasePreference'] {
  if (!growsYearly) return { isContributionIncreaseEnabled: false };
  return {
    isContributionIncreaseEnabled: true,
    contributionIncrements: ownRates.map(({ source }) => ({ source, increaseAmount: 1 })),
    increaseAmountType: 'percentage',
    nextAutoIncreaseDate: `${yearOf(around.today) + 1}-01-01`,
    frequency: 'annually',
  };
}

export function accountOf(account: Account): Omit<RetirementAccount, 'funds'> & { funds: ReturnType<typeof fundsOf> } {
  const { around, entries, standing, story, employeeNumber, ownRates } = account;
  const { terms, today, first } = around;
  const balances = balancesBySource(account);
  const last = entries.findLast(({ note }) => note === 'contribution');
  const isGiving = standing.status === 'ENROLLED';
  const percent = (source: string, amount: number): Contribution => ({ source, amountType: 'percentage', amount });
  const { eligibleFrom, pay, details } = standing;
  const { isMatchAllowed, isProfitSharingAllowed } = terms.summary.contributionAndVesting ?? {};
  return {
    accountAsOfDate: bankingDayUntil(today),
    funds: fundsOf(account),
    adviceProviderLevel: adviceLevels[employeeNumber % adviceLevels.length],
    ...(eligibleFrom && {
      eligibilityDate: eligibleFrom,
      ...(isMatchAllowed && { employerMatchEligibilityDate: eligibleFrom }),
      ...(isProfitSharingAllowed && { profitSharingEligibilityDate: `${yearOf(eligibleFrom) + 1}-01-01` }),
    }),
    enrollmentStatus: standing.status,
    contributionsSummary: {
      totalAmount: money(sumBy(balances, ([, cents]) => cents)),
      contributionsByFundSource: balances.map(([fundSource, cents]) => {
        const vested = vestedOf(fundSource, account);
        return {
          fundSource,
          balanceAmount: money(cents),
          vestedBalance: money(Math.round(cents * vested)),
          vestedBalancePercentage: Math.round(vested * 100),
        };
      }),
    },
    employeeContributions: isGiving
      ? [
          ...ownRates.map((one) => percent(one.source, one.percent)),
          ...(story.catchUp ? [{ source: 'catchUp', amountType: 'flatDollar' as const, amount: money(story.catchUp) }] : []),
        ]
      : [],
    employerContributions: isGiving
      ? [percent('employerMatch', terms.matchOf(standing.rate)), percent('profitSharing', terms.profitSharing)]
      : [],
    ...(last && {
      mostRecentContribution: {
        date: last.day,
        amount: money(
          sumBy(
            entries.filter(({ day, note }) => day === last.day && note === 'contribution'),
            ({ cents }) => cents,
          ),
        ),
      },
    }),
    contributionAutoIncreasePreference: increaseOf(account),
    ...(pay?.rate && { annualSalary: money(account.payIn(yearOf(first)) * around.paydays.inYear) }),
    // An owner's income is what the year has brought.
    wageEarnerType: details.hceTypeCurrentYear === hceTypes.OWNER ? 'selfEmployed' : 'w2',
  };
}

/** By how much the prices have raised what was there. */
function returnUntil(day: Day, { entries, employeeNumber }: Account): number | undefined {
  const newYear = `${day.slice(0, 4)}-01-01`;
  const start = balanceOn(addDays(newYear, -1), entries);
  const { summary = [] } = activityIn([newYear, day], [{ employeeNumber, entries }], 'en');
  const of = (...names: string[]) =>
    sumBy(
      summary.filter(({ activity }) => names.includes(activity)),
      ({ value = 0 }) => value * 100,
    );
  const gains = of(activities.GAINS_LOSSES, activities.GAINS_LOSSES_2);
  // Money that came in during the year has worked for half of it.
  const worked = start + (of(activities.ENDING_BALANCE) - start - gains) / 2;
  return worked > 0 ? Math.round((gains / worked) * 10_000) / 100 : undefined;
}

export function overviewOf(
  account: Account,
  isHidden: boolean,
): { content: EmployeeOverview; errors?: { code: string; description: string }[] } {
  const { around, story, isOpen } = account;
  const { today } = around;
  const own = isOpen ? returnUntil(bankingDayUntil(today), account) : undefined;
  const [closed = `${yearOf(today) - 1}-12-31`] = quartersBetween(`${yearOf(today)}-01-01`, addDays(today, -1)).slice(-1);
  const reported = isOpen && !story.isDown ? returnUntil(closed, account) : undefined;
  return {
    content: {
      beneficiaries: beneficiariesOf(account, isHidden),
      ...(own !== undefined && { rateOfReturnDate: bankingDayUntil(today), yearToDatePerformancePercent: own }),
      ...(reported !== undefined && { recordKeeperRateOfReturnDate: closed, recordKeeperYearToDatePerformancePercent: reported }),
    },
    ...(story.isDown && { errors: [downtime(story.isDown)] }),
  };
}
export const downtime = (kind: 'DOWN' | 'DOWN_UNPLANNED') => ({
  code: recordkeeperErrors[kind],
  description: kind === 'DOWN' ? 'The recordkeeper is closed for maintenance.' : 'The recordkeeper does not answer.',
});

const longestLoan = 50_000_00;
const smallestLoan = 500_00;
/** At `address`, the schedule of each of them is found. */
export function loanRecords({ loans, story, around, standing }: Account, address: string): Loan[] {
  const lent = loans.map((loan) => ({
    ...loan.record,
    links: [link(rels.schedule, `${address}/loans/${loan.terms.order}/schedule`)],
  }));
  const { wishedLoan } = story;
  if (!wishedLoan || standing.status !== 'ENROLLED' || around.terms.loansAtOnce === 0) return lent;
  return [...lent, { order: loans.length + 1, status: 'requested', originalBalance: money(wishedLoan.cents), links: [] }];
}
export function loansOf(account: Account, address: string): EmployeeLoans {
  const { loans, standing, around } = account;
  const open = loans.filter(({ status }) => status === 'repayment');
  const owed = sumBy(open, (loan) => loan.owed);
  const vested = sumBy(balancesBySource(account), ([source, cents]) => cents * vestedOf(source, account));
  // Half of it, of which what is owed is a part.
  const possible = Math.floor((Math.min(longestLoan, (vested + owed) / 2) - owed) / 100) * 100;
  const obstacles: [boolean, (typeof loanObstacles)[number]][] = [
    [open.length >= around.terms.loansAtOnce, 'maxLoans'],
    [loans.some(({ late }) => late.length > 0), 'lateLoan'],
    [possible < smallestLoan, 'balanceTooLow'],
    [standing.status === 'TERMINATED', 'notEmployed'],
  ];
  const ineligibleReasons = obstacles.flatMap(([stands, code]) => (stands ? [code] : []));
  return {
    eligibility: {
      maxLoansAllowedByPlan: around.terms.loansAtOnce,
      ineligibleReasons,
      maximumLoanAmount: ineligibleReasons.length > 0 ? 0 : money(possible),
    },
    pastLoans: loanRecords(account, address),
  };
}

const taxes = { withdrawal: [0.2, 0.035], hardship: [0.1, 0.035] } as const;
export const distributionsOf = ({ distributions, employeeNumber }: Account): Omit<Distribution, 'distributionId'>[] =>
  distributions.map(({ number, type, status, requested, paid, cents, institution, isByCheck }) => {
    const [federal, state] = type === 'withdrawal' || type === 'hardship' ? taxes[type] : [0, 0];
    const hasBeenSettled = status === 'paid' || status === 'inReview';
    return {
      type,
      status,
      requestDate: requested,
      paidDate: paid,
      amount: money(cents),
      ...(hasBeenSettled && { federalTax: money(Math.round(cents * federal)), stateTax: money(Math.round(cents * state)) }),
      paymentMethod: isByCheck ? 'check' : 'ach',
      institution,
      ...(status !== 'requested' && { confirmationCode: `D${employeeNumber}${number}` }),
      links: [],
    };
  });

/** One for each quarter that is over, in which there was something. */
export function statementsOf({ entries, around }: Account, address: string): Statement[] {
  const [first] = entries;
  const closed = first ? quartersBetween(first.day, addDays(around.today, -1)) : [];
  return closed.toReversed().map((day) => {
    const year = yearOf(day);
    const quarter = quarterOf(day);
    return { id: `${year}-${quarter}`, year, quarter, links: [link('employeeStatement', `${address}/statements/${year}-${quarter}`)] };
  });
}
