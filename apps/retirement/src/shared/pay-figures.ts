import type { ComponentPermissions } from '@vandrel/framework/entitlements';
import { maskNumbers } from '@vandrel/framework/rights';
import { isPlainObject, mapValues } from 'es-toolkit';
import { rels } from './codes';

/**
 * The amounts that are removed for users who may not see the pay of a company's employees.
 *
 * Most employees and their employer contribute a percentage of the pay, and the plan shows this
 * percentage. So all amounts that depend on pay would reveal it: the contributions of a payday, the
 * balances that grow by them, and totals, as the pay of one employee can be calculated from a few
 * of them.
 *
 * What doesn't reveal pay stays: percentages, hours, dates and prices, amounts that an employee has
 * chosen, borrowed or withdrawn, and a yearly return that is filed, as it is public. A return that
 * isn't filed yet is closed for these users. A spreadsheet that a user imports is shown to them
 * completely.
 */
const payFigures: ReadonlySet<string> = new Set([
  // The yearly totals, and the details of a payroll, for all employees and for each one.
  'salary',
  'socSecWages',
  'salaryTotal',
  'socSecWagesTotal',
  'totalWithdrawal',
  'preTaxTotal',
  'catchUpTotal',
  'rothTotal',
  'rothCatchUpTotal',
  'employerMatchTotal',
  'catchUpMatchTotal',
  'profitSharingTotal',
  'safeHarborTotal',
  'employees.contributions',
  // The total of a payroll, and the balance of an account.
  'totalAmount',
  // The values of an account: funds, sources, the last contribution and the estimated income.
  'ownedShares',
  'currentBalance',
  'balanceAmount',
  'vestedBalance',
  'mostRecentContribution.amount',
  'annualSalary',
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
  rels.planActivity,
  rels.participantActivity,
  rels.statements,
  rels.assets,
  rels.contributions,
  rels.makeContribution,
  rels.correctTotals,
  rels.correctAdpAcp,
  rels.correctTopHeavy,
  rels.topHeavyReport,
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

const noLinks: ReadonlySet<string> = new Set();
/**
 * Removes properties and links from a value. A name such as "employees.contributions" only applies
 * inside `employees`. `parentName` is the name of the property that contains the value.
 */
function without(
  value: unknown,
  names: ReadonlySet<string>,
  links = noLinks,
  parentName = '',
): unknown {
  if (Array.isArray(value)) {
    const shownItems = value.filter((item) => !links.has(item?.rel));
    return shownItems.map((item) => without(item, names, links, parentName));
  }
  if (!isPlainObject(value)) return value;
  // A filed return is public, so its links stay.
  const isFiled = value['status'] === 'FILED';
  const linksInside = isFiled ? new Set([...links].filter((rel) => !returnLinks.has(rel))) : links;
  const shown: Record<string, unknown> = {};
  for (const [name, property] of Object.entries(value)) {
    if (names.has(name) || names.has(`${parentName}.${name}`)) continue;
    shown[name] = without(property, names, linksInside, name);
  }
  return shown;
}

/**
 * Masks account numbers, completely or except for the last digits. The property itself stays, as
 * the page has to know whether there is an account.
 */
function masked(
  value: unknown,
  names: ReadonlySet<string>,
  access?: ComponentPermissions,
): unknown {
  if (Array.isArray(value)) return value.map((item) => masked(item, names, access));
  if (!isPlainObject(value)) return value;
  return mapValues(value, (property, name) =>
    typeof property === 'string' && names.has(String(name))
      ? maskNumbers(property, access)
      : masked(property, names, access),
  );
}
const lastDigitsAccess = { visible: true, partialMask: true } as ComponentPermissions;
const maskedToLastDigits = <T>(value: T, names: ReadonlySet<string>): T =>
  masked(value, names, lastDigitsAccess) as T;

export const withoutPay = <T>(value: T): T => without(value, payFigures, payLinks) as T;
export const withoutTaxIds = <T>(value: T): T => without(value, taxIds) as T;

/** The kinds of data that a company can hide from a user. */
export type Secret = 'pay' | 'birthDates' | SecretNumbers;
export type SecretNumbers = 'taxIds' | 'companyAccounts' | 'workerAccounts';
export type HiddenData = Secret | `${SecretNumbers} except last digits`;
interface RecordWithHidden {
  hidden?: readonly HiddenData[];
}
export const hidesPay = ({ hidden = [] }: RecordWithHidden): boolean => hidden.includes('pay');
export const hidesTaxIds = ({ hidden = [] }: RecordWithHidden): boolean =>
  hidden.includes('taxIds');
export const hidesBirthDates = ({ hidden = [] }: RecordWithHidden): boolean =>
  hidden.includes('birthDates');
/** False if pay or tax numbers are hidden, as they can't be removed from a file. */
export const canDownloadFile = ({ hidden = [] }: RecordWithHidden): boolean =>
  !hidden.some((kind) => kind === 'pay' || kind.startsWith('taxIds'));
/** Functions that remove or mask each kind of data. */
const hideData: Readonly<Record<HiddenData, <T>(value: T) => T>> = {
  pay: withoutPay,
  taxIds: withoutTaxIds,
  birthDates: <T>(value: T) => without(value, birthDates) as T,
  companyAccounts: <T>(value: T) => masked(value, companyAccounts) as T,
  workerAccounts: <T>(value: T) => masked(without(value, lastDigits), workerAccounts) as T,
  'taxIds except last digits': (value) => maskedToLastDigits(value, taxIds),
  'companyAccounts except last digits': (value) => maskedToLastDigits(value, companyAccounts),
  'workerAccounts except last digits': (value) => maskedToLastDigits(value, workerAccounts),
};

/**
 * Copies the hidden kinds of data to all records with links, so that they also apply to later
 * responses.
 */
function withHiddenInRecords(value: unknown, hidden: readonly HiddenData[]): unknown {
  if (Array.isArray(value)) return value.map((item) => withHiddenInRecords(item, hidden));
  if (!isPlainObject(value)) return value;
  const properties = mapValues(value, (property) => withHiddenInRecords(property, hidden));
  return 'links' in value ? { ...properties, hidden } : properties;
}

/** Returns a response without the data that is hidden from the user. */
export function withoutHiddenData<T>(answer: T, hidden: readonly HiddenData[] = []): T {
  if (hidden.length === 0) return answer;
  let visible = answer;
  for (const kind of hidden) visible = hideData[kind](visible);
  return withHiddenInRecords(visible, hidden) as T;
}
