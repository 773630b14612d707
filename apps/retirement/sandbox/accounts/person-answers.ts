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
import {
  activities,
  adviceLevels,
  hceTypes,
  type loanObstacles,
  recordkeeperErrors,
  rels,
} from '../../src/shared/codes';
import { link } from '../plans';
import { type Account, quarterEndsBetween } from './account';
import { activityIn, balanceOn, holdingsOn } from './activity';
import { bankingDayOnOrBefore } from './banking-days';
import { beneficiariesOf } from './beneficiaries';
import { dollarsOf } from './cents';
import { type Fund, priceOf } from './funds';
import { type Source, shareOut, unitsPerShare } from './ledger';

export const fundLinks = ({ fundId, hasNoProspectus, publicTickerSymbol }: Fund) => [
  // A fund without a public ticker symbol has no fact sheet.
  ...(publicTickerSymbol
    ? [link(rels.factSheet, `/retirement-rem/funds/${fundId}/fact-sheet`)]
    : []),
  ...(hasNoProspectus ? [] : [link(rels.prospectus, `/retirement-rem/funds/${fundId}/prospectus`)]),
];

/** Returns the balance of each source. Together they are the balance of the account. */
function balancesBySource({ entries, environment }: Account): [source: Source, cents: number][] {
  const { today } = environment;
  const sources = [...new Set(entries.map(({ source }) => source))];
  const cents = new Map<Source, number>();
  for (const holding of holdingsOn(today, entries)) {
    const entriesOfFund = entries.filter(({ fund }) => fund === holding.fund);
    const sharesBySource = sources.map((source) =>
      sumBy(entriesOfFund, (entry) => (entry.source === source ? entry.shares : 0)),
    );
    const parts = shareOut(holding.cents, sharesBySource);
    for (const [index, source] of sources.entries())
      cents.set(source, (cents.get(source) ?? 0) + parts[index]!);
  }
  return [...cents].filter(([, balance]) => balance > 0);
}
/** Returns the vested part of a source, from 0 to 1. */
const vestedPartOf = (source: Source, account: Account) =>
  source === 'employerMatch' || source === 'profitSharing'
    ? account.vestedOn(account.environment.today)
    : 1;

function fundsOf({
  entries,
  environment,
  election,
  standing,
}: Account): Omit<AccountFund, 'fundId'>[] {
  const { today } = environment;
  const holdingsByFund = new Map(
    holdingsOn(today, entries).map((holding) => [holding.fund, holding]),
  );
  const isInvesting = standing.status === 'ENROLLED' || standing.status === 'ELIGIBLE';
  const electedPercents = new Map(
    isInvesting ? election.map(({ fund, percent }) => [fund, percent]) : [],
  );
  return [...new Set([...holdingsByFund.keys(), ...electedPercents.keys()])].map((fund) => ({
    description: fund.description,
    publicTickerSymbol: fund.publicTickerSymbol,
    assetClass: fund.assetClass,
    ownedShares: (holdingsByFund.get(fund)?.shares ?? 0) / unitsPerShare,
    currentBalance: dollarsOf(holdingsByFund.get(fund)?.cents ?? 0),
    sharePrice: dollarsOf(priceOf(fund, today)),
    sharePriceAsOfDate: bankingDayOnOrBefore(today),
    futureContributionAllocationPercentage: electedPercents.get(fund) ?? 0,
    links: fundLinks(fund),
  }));
}

function increaseOf({
  growsYearly,
  ownRates,
  environment,
}: Account): RetirementAccount['contributionAutoIncreasePreference'] {
  if (!growsYearly) return { isContributionIncreaseEnabled: false };
  return {
    isContributionIncreaseEnabled: true,
    contributionIncrements: ownRates.map(({ source }) => ({ source, increaseAmount: 1 })),
    increaseAmountType: 'percentage',
    nextAutoIncreaseDate: `${yearOf(environment.today) + 1}-01-01`,
    frequency: 'annually',
  };
}

export function accountRecordOf(
  account: Account,
): Omit<RetirementAccount, 'funds'> & { funds: ReturnType<typeof fundsOf> } {
  const { environment, entries, standing, story, employeeNumber, ownRates } = account;
  const { terms, today, worldStart } = environment;
  const balances = balancesBySource(account);
  const lastContribution = entries.findLast(({ kind }) => kind === 'contribution');
  const isGiving = standing.status === 'ENROLLED';
  const percent = (source: string, amount: number): Contribution => ({
    source,
    amountType: 'percentage',
    amount,
  });
  const { eligibleFrom, pay, details } = standing;
  const { isMatchAllowed, isProfitSharingAllowed } = terms.summary.contributionAndVesting ?? {};
  return {
    accountAsOfDate: bankingDayOnOrBefore(today),
    funds: fundsOf(account),
    adviceProviderLevel: adviceLevels[employeeNumber % adviceLevels.length],
    ...(eligibleFrom && {
      eligibilityDate: eligibleFrom,
      ...(isMatchAllowed && { employerMatchEligibilityDate: eligibleFrom }),
      ...(isProfitSharingAllowed && {
        profitSharingEligibilityDate: `${yearOf(eligibleFrom) + 1}-01-01`,
      }),
    }),
    enrollmentStatus: standing.status,
    contributionsSummary: {
      totalAmount: dollarsOf(sumBy(balances, ([, cents]) => cents)),
      contributionsByFundSource: balances.map(([fundSource, cents]) => {
        const vested = vestedPartOf(fundSource, account);
        return {
          fundSource,
          balanceAmount: dollarsOf(cents),
          vestedBalance: dollarsOf(Math.round(cents * vested)),
          vestedBalancePercentage: Math.round(vested * 100),
        };
      }),
    },
    employeeContributions: isGiving
      ? [
          ...ownRates.map((one) => percent(one.source, one.percent)),
          ...(story.catchUp
            ? [
                {
                  source: 'catchUp',
                  amountType: 'flatDollar' as const,
                  amount: dollarsOf(story.catchUp),
                },
              ]
            : []),
        ]
      : [],
    employerContributions: isGiving
      ? [
          percent('employerMatch', terms.matchPercentFor(standing.rate)),
          percent('profitSharing', terms.profitSharing),
        ]
      : [],
    ...(lastContribution && {
      mostRecentContribution: {
        date: lastContribution.day,
        amount: dollarsOf(
          sumBy(
            entries.filter(
              ({ day, kind }) => day === lastContribution.day && kind === 'contribution',
            ),
            ({ cents }) => cents,
          ),
        ),
      },
    }),
    contributionAutoIncreasePreference: increaseOf(account),
    ...(pay?.rate && {
      annualSalary: dollarsOf(
        account.payPerPaydayIn(yearOf(worldStart)) * environment.paydays.paydaysPerYear,
      ),
    }),
    // An owner has earnings from self-employment instead of wages.
    wageEarnerType: details.hceTypeCurrentYear === hceTypes.OWNER ? 'selfEmployed' : 'w2',
  };
}

/** Returns the gain since the start of the year, in relation to the money that was invested. */
function returnUntil(day: Day, { entries, employeeNumber }: Account): number | undefined {
  const newYear = `${day.slice(0, 4)}-01-01`;
  const start = balanceOn(addDays(newYear, -1), entries);
  const { summary = [] } = activityIn([newYear, day], [{ employeeNumber, entries }], 'en');
  const centsOf = (name: string) =>
    (summary.find(({ activity }) => activity === name)?.value ?? 0) * 100;
  const gains = centsOf(activities.GAINS_LOSSES) + centsOf(activities.GAINS_LOSSES_2);
  // Money that arrived during the year counts half, as it was invested for about half of the year.
  const arrived = centsOf(activities.ENDING_BALANCE) - start - gains;
  const invested = start + arrived / 2;
  return invested > 0 ? Math.round((gains / invested) * 10_000) / 100 : undefined;
}

export function overviewOf(
  account: Account,
  isHidden: boolean,
): { content: EmployeeOverview; errors?: { code: string; description: string }[] } {
  const { environment, story, isOpen } = account;
  const { today } = environment;
  const returnToday = isOpen ? returnUntil(bankingDayOnOrBefore(today), account) : undefined;
  const quarterEnds = quarterEndsBetween(`${yearOf(today)}-01-01`, addDays(today, -1));
  const lastQuarterEnd = quarterEnds.at(-1) ?? `${yearOf(today) - 1}-12-31`;
  const hasReport = isOpen && !story.isDown;
  const reportedReturn = hasReport ? returnUntil(lastQuarterEnd, account) : undefined;
  return {
    content: {
      beneficiaries: beneficiariesOf(account, isHidden),
      ...(returnToday !== undefined && {
        rateOfReturnDate: bankingDayOnOrBefore(today),
        yearToDatePerformancePercent: returnToday,
      }),
      ...(reportedReturn !== undefined && {
        recordKeeperRateOfReturnDate: lastQuarterEnd,
        recordKeeperYearToDatePerformancePercent: reportedReturn,
      }),
    },
    ...(story.isDown && { errors: [downtimeError(story.isDown)] }),
  };
}
export const downtimeError = (kind: 'DOWN' | 'DOWN_UNPLANNED') => ({
  code: recordkeeperErrors[kind],
  description:
    kind === 'DOWN'
      ? 'The recordkeeper is closed for maintenance.'
      : 'The recordkeeper does not answer.',
});

const maxLoan = 50_000_00;
const minLoan = 500_00;
/**
 * Returns the loans. `address` is the address of the account, and the links to the payment
 * schedules start with it.
 */
export function loanRecords(
  { loans, story, environment, standing }: Account,
  address: string,
): Loan[] {
  const paidOutLoans = loans.map((loan) => ({
    ...loan.record,
    links: [link(rels.schedule, `${address}/loans/${loan.terms.order}/schedule`)],
  }));
  const { wishedLoan } = story;
  if (!wishedLoan || standing.status !== 'ENROLLED' || environment.terms.maxLoans === 0)
    return paidOutLoans;
  return [
    ...paidOutLoans,
    {
      order: loans.length + 1,
      status: 'requested',
      originalBalance: dollarsOf(wishedLoan.cents),
      links: [],
    },
  ];
}
export function loansOf(account: Account, address: string): EmployeeLoans {
  const { loans, standing, environment } = account;
  const openLoans = loans.filter(({ status }) => status === 'repayment');
  const owed = sumBy(openLoans, (loan) => loan.owed);
  const vested = sumBy(
    balancesBySource(account),
    ([source, cents]) => cents * vestedPartOf(source, account),
  );
  // The limit is half of the vested balance. Existing loans count towards it.
  const maxAmount = Math.floor((Math.min(maxLoan, (vested + owed) / 2) - owed) / 100) * 100;
  const obstacles: [boolean, (typeof loanObstacles)[number]][] = [
    [openLoans.length >= environment.terms.maxLoans, 'maxLoans'],
    [loans.some(({ lateInstallments }) => lateInstallments.length > 0), 'lateLoan'],
    [maxAmount < minLoan, 'balanceTooLow'],
    [standing.status === 'TERMINATED', 'notEmployed'],
  ];
  const ineligibleReasons = obstacles.filter(([isInTheWay]) => isInTheWay).map(([, code]) => code);
  return {
    eligibility: {
      maxLoansAllowedByPlan: environment.terms.maxLoans,
      ineligibleReasons,
      maximumLoanAmount: ineligibleReasons.length > 0 ? 0 : dollarsOf(maxAmount),
    },
    pastLoans: loanRecords(account, address),
  };
}

const taxes = { withdrawal: [0.2, 0.035], hardship: [0.1, 0.035] } as const;
export const distributionsOf = ({
  distributions,
  employeeNumber,
}: Account): Omit<Distribution, 'distributionId'>[] =>
  distributions.map(({ number, type, status, requested, paid, cents, institution, isByCheck }) => {
    const [federal, state] = type === 'withdrawal' || type === 'hardship' ? taxes[type] : [0, 0];
    const hasBeenSettled = status === 'paid' || status === 'inReview';
    return {
      type,
      status,
      requestDate: requested,
      paidDate: paid,
      amount: dollarsOf(cents),
      ...(hasBeenSettled && {
        federalTax: dollarsOf(Math.round(cents * federal)),
        stateTax: dollarsOf(Math.round(cents * state)),
      }),
      paymentMethod: isByCheck ? 'check' : 'ach',
      institution,
      ...(status !== 'requested' && { confirmationCode: `D${employeeNumber}${number}` }),
      links: [],
    };
  });

/** Returns a statement for each completed quarter in which the account had money. */
export function statementsOf({ entries, environment }: Account, address: string): Statement[] {
  const [first] = entries;
  const quarterEnds = first ? quarterEndsBetween(first.day, addDays(environment.today, -1)) : [];
  return quarterEnds.toReversed().map((day) => {
    const year = yearOf(day);
    const quarter = quarterOf(day);
    return {
      id: `${year}-${quarter}`,
      year,
      quarter,
      links: [link('employeeStatement', `${address}/statements/${year}-${quarter}`)],
    };
  });
}
