import type { ComponentPermissions } from '@vandrel/framework/entitlements';
import { maskNumbers } from '@vandrel/framework/rights';
import { isPlainObject, mapValues } from 'es-toolkit';
import { rels } from './codes';

/**
 * **Where a company hides from somebody what its people earn, its plan hides all from which that
 * can be worked out.** Most give a part of their pay, and so does their employer; which part,
 * everybody reads who opens the plan. So all money goes that pay is the measure of: what a payday
 * brings, what it has come to (which grows by it), and the sums of several people, as two or three
 * of them lead to each.
 *
 * What stays doesn't tell: percentages, hours, dates and prices; an amount that somebody has
 * chosen, borrowed or taken out; a yearly return that is filed, and so public. Until then its
 * figures grow with each payday, and it is closed. A spreadsheet that somebody sends to the plan
 * shows them what is in it; nobody else fills it in for them.
 */
const payFigures: ReadonlySet<string> = new Set([
  // The yearly totals, and the details of a payroll, for all employees and for each one.
  ...[
    'salary',
    'socSecWages',
    'salaryTotal',
    'socSecWagesTotal',
    'totalWithdrawal',
    'preTaxTotal',
    'catchUpTotal',
    'rothTotal',
  ],
  ...[
    'rothCatchUpTotal',
    'employerMatchTotal',
    'catchUpMatchTotal',
    'profitSharingTotal',
    'safeHarborTotal',
    'employees.contributions',
  ],
  // The total of a payroll, and the balance of an account.
  'totalAmount',
  // The values of an account: funds, sources, the last contribution and the estimated income.
  ...[
    'ownedShares',
    'currentBalance',
    'balanceAmount',
    'vestedBalance',
    'mostRecentContribution.amount',
    'annualSalary',
  ],
  // In the history of an account.
  'annualCompensation',
  // A loan can be half of the balance, so this would reveal the balance.
  'maximumLoanAmount',
  // On the form about employees who left.
  'vestedAmount',
  // The allocation for each employee. It also has their yearly limit, which can't be higher than
  // their pay.
  'employeeData',
  // The percentage of the plan that belongs to key employees. The total is public when a return is
  // filed, so their balances could be calculated.
  'topHeavyDetails',
]);

const returnLinks: ReadonlySet<string> = new Set([
  rels.form5500,
  rels.saveForm5500,
  rels.submitForm5500,
  rels.form5500Report,
]);
/**
 * Links that are removed for users who may not see pay. The pages and files behind them would have
 * nothing else to show, or need pay for a decision.
 */
const payLinks: ReadonlySet<string> = new Set([
  ...[rels.planActivity, rels.participantActivity, rels.statements, rels.assets],
  ...[
    rels.contributions,
    rels.makeContribution,
    rels.correctTotals,
    rels.correctAdpAcp,
    rels.correctTopHeavy,
    rels.topHeavyReport,
  ],
  ...returnLinks,
]);

/** Properties with the last digits of Social Security numbers. */
const taxIds: ReadonlySet<string> = new Set(['maskedSsn', 'ssn', 'taxPayerId']);
const birthDates: ReadonlySet<string> = new Set(['dateOfBirth']);
/**
 * Properties with bank account numbers of companies and employees. The service only sends the last
 * digits.
 */
const companyAccounts: ReadonlySet<string> = new Set(['maskedBankAccount', 'maskedAccountNbr']);
const workerAccounts: ReadonlySet<string> = new Set(['accountDisplayName']);
const lastDigits: ReadonlySet<string> = new Set(['lastFourDigits']);

/**
 * Removes properties and links from a value. A name such as "employees.contributions" only applies
 * inside `employees`.
 */
function without(
  value: unknown,
  names: ReadonlySet<string>,
  links: ReadonlySet<string>,
  within = '',
): unknown {
  if (Array.isArray(value))
    return value
      .filter((one) => !links.has(one?.rel))
      .map((one) => without(one, names, links, within));
  if (!isPlainObject(value)) return value;
  const shown = Object.entries(value).filter(
    ([name]) => !names.has(name) && !names.has(`${within}.${name}`),
  );
  const closed =
    value['status'] === 'FILED'
      ? new Set([...links].filter((rel) => !returnLinks.has(rel)))
      : links;
  return Object.fromEntries(shown.map(([name, one]) => [name, without(one, names, closed, name)]));
}
const none: ReadonlySet<string> = new Set();

/**
 * Masks account numbers, completely or except for the last digits. The property itself stays, as
 * the page has to know whether there is an account.
 */
function covered(
  value: unknown,
  names: ReadonlySet<string>,
  access?: ComponentPermissions,
): unknown {
  if (Array.isArray(value)) return value.map((one) => covered(one, names, access));
  if (!isPlainObject(value)) return value;
  return mapValues(value, (one, name) =>
    typeof one === 'string' && names.has(String(name))
      ? maskNumbers(one, access)
      : covered(one, names, access),
  );
}
const endsOf =
  (names: ReadonlySet<string>) =>
  <T>(value: T): T =>
    covered(value, names, { visible: true, partialMask: true } as ComponentPermissions) as T;

export const withoutPay = <T>(value: T): T => without(value, payFigures, payLinks) as T;
export const withoutTaxIds = <T>(value: T): T => without(value, taxIds, none) as T;
const withoutBirthDates = <T>(value: T): T => without(value, birthDates, none) as T;

/** The kinds of data that a company can hide from a user. */
export type Secret = 'pay' | 'birthDates' | SecretNumbers;
export type SecretNumbers = 'taxIds' | 'companyAccounts' | 'workerAccounts';
/** With `whole …`, the last digits of the numbers stay visible. */
export type HiddenData = Secret | `whole ${SecretNumbers}`;
interface Hiding {
  hidden?: readonly HiddenData[];
}
export const hidesPay = ({ hidden = [] }: Hiding): boolean => hidden.includes('pay');
export const hidesTaxIds = ({ hidden = [] }: Hiding): boolean => hidden.includes('taxIds');
export const hidesBirthDates = ({ hidden = [] }: Hiding): boolean => hidden.includes('birthDates');
/** False if pay or tax numbers are hidden, as they can't be removed from a file. */
export const canDownloadFile = ({ hidden = [] }: Hiding): boolean =>
  !hidden.some((one) => one === 'pay' || one.endsWith('taxIds'));
const leaveOut: Readonly<Record<HiddenData, <T>(value: T) => T>> = {
  pay: withoutPay,
  taxIds: withoutTaxIds,
  birthDates: withoutBirthDates,
  companyAccounts: <T>(value: T) => covered(value, companyAccounts) as T,
  workerAccounts: <T>(value: T) => covered(without(value, lastDigits, none), workerAccounts) as T,
  'whole taxIds': endsOf(taxIds),
  'whole companyAccounts': endsOf(companyAccounts),
  'whole workerAccounts': endsOf(workerAccounts),
};

/**
 * Copies the hidden kinds of data to all records with links, so that they also apply to later
 * responses.
 */
function passOn(value: unknown, hidden: readonly HiddenData[]): unknown {
  if (Array.isArray(value)) return value.map((one) => passOn(one, hidden));
  if (!isPlainObject(value)) return value;
  const passed = mapValues(value, (one) => passOn(one, hidden));
  return 'links' in value ? { ...passed, hidden } : passed;
}

/** Returns a response without the data that is hidden from the user. */
export const withoutHiddenData = <T>(answer: T, hidden: readonly HiddenData[] = []): T =>
  hidden.length === 0
    ? answer
    : (passOn(
        hidden.reduce((rest, one) => leaveOut[one](rest), answer),
        hidden,
      ) as T);
