import type { ComponentPermissions } from '@vandrel/framework/entitlements';
import { maskNumbers } from '@vandrel/framework/rights';
import { isPlainObject, mapValues } from 'es-toolkit';
import { rels } from './codes';

/**
 * **Where a company hides from somebody what its people earn, its plan hides all from which that can be worked out.** Most give a part of
 * their pay, and so does their employer; which part, everybody reads who opens the plan. So all money goes that pay is the measure of: what a
 * payday brings, what it has come to (which grows by it), and the sums of several people, as two or three of them lead to each.
 *
 * What stays doesn't tell: percentages, hours, dates and prices; an amount that somebody has chosen, borrowed or taken out; a yearly
 * return that is filed, and so public. Until then its figures grow with each payday, and it is closed. A spreadsheet that somebody sends to
 * the plan shows them what is in it; nobody else fills it in for them.
 */
const payFigures: ReadonlySet<string> = new Set([
  // Annual totals, and the details of a payroll: of everybody, and of each person.
  ...['salary', 'socSecWages', 'salaryTotal', 'socSecWagesTotal', 'totalWithdrawal', 'preTaxTotal', 'catchUpTotal', 'rothTotal'],
  ...['rothCatchUpTotal', 'employerMatchTotal', 'catchUpMatchTotal', 'profitSharingTotal', 'safeHarborTotal', 'employees.contributions'],
  // Payrolls sent to the plan; somebody's balance.
  'totalAmount',
  // Somebody's account: its funds, its sources, the last contribution, and an income that was estimated.
  ...['ownedShares', 'currentBalance', 'balanceAmount', 'vestedBalance', 'mostRecentContribution.amount', 'annualSalary'],
  // What has been changed in it.
  'annualCompensation',
  // Loans: at most half of what somebody has.
  'maximumLoanAmount',
  // Who has left with a right to a later pension.
  'vestedAmount',
  // Whom the employer gives what, and what anybody may get in a year: not more than they earn.
  'employeeData',
  // Whose balances make up how much of a plan that files what it comes to as a whole.
  'topHeavyDetails',
]);

/** Of a yearly return. */
const returnLinks: ReadonlySet<string> = new Set([rels.form5500, rels.saveForm5500, rels.submitForm5500, rels.form5500Report]);
/** What leads to nothing else, or can't be decided without it: pages and files behind these links are closed. */
const payLinks: ReadonlySet<string> = new Set([
  ...[rels.planActivity, rels.participantActivity, rels.statements, rels.assets],
  ...[rels.contributions, rels.makeContribution, rels.correctTotals, rels.correctAdpAcp, rels.correctTopHeavy, rels.topHeavyReport],
  ...returnLinks,
]);

/** The last digits of Social Security numbers. */
const taxIds: ReadonlySet<string> = new Set(['maskedSsn', 'ssn', 'taxPayerId']);
const birthDates: ReadonlySet<string> = new Set(['dateOfBirth']);
/** Of bank accounts, by whose they are: as much of their numbers as the plan tells. */
const companyAccounts: ReadonlySet<string> = new Set(['maskedBankAccount', 'maskedAccountNbr']);
const workerAccounts: ReadonlySet<string> = new Set(['accountDisplayName']);
const lastDigits: ReadonlySet<string> = new Set(['lastFourDigits']);

/** `names` of members, some only "in.another". */
function without(value: unknown, names: ReadonlySet<string>, links: ReadonlySet<string>, within = ''): unknown {
  if (Array.isArray(value)) return value.filter((one) => !links.has(one?.rel)).map((one) => without(one, names, links, within));
  if (!isPlainObject(value)) return value;
  const shown = Object.entries(value).filter(([name]) => !names.has(name) && !names.has(`${within}.${name}`));
  const closed = value['status'] === 'FILED' ? new Set([...links].filter((rel) => !returnLinks.has(rel))) : links;
  return Object.fromEntries(shown.map(([name, one]) => [name, without(one, names, closed, name)]));
}
const none: ReadonlySet<string> = new Set();

/** With the last digits, or none. That there is an account stays known: without one, nothing can be paid. */
function covered(value: unknown, names: ReadonlySet<string>, access?: ComponentPermissions): unknown {
  if (Array.isArray(value)) return value.map((one) => covered(one, names, access));
  if (!isPlainObject(value)) return value;
  return mapValues(value, (one, name) =>
    typeof one === 'string' && names.has(String(name)) ? maskNumbers(one, access) : covered(one, names, access),
  );
}
const endsOf =
  (names: ReadonlySet<string>) =>
  <T>(value: T): T =>
    covered(value, names, { visible: true, partialMask: true } as ComponentPermissions) as T;

export const withoutPay = <T>(value: T): T => without(value, payFigures, payLinks) as T;
export const withoutTaxIds = <T>(value: T): T => without(value, taxIds, none) as T;
const withoutBirthDates = <T>(value: T): T => without(value, birthDates, none) as T;

/** What a company may keep from somebody. */
export type Secret = 'pay' | 'birthDates' | SecretNumbers;
export type SecretNumbers = 'taxIds' | 'companyAccounts' | 'workerAccounts';
/** Of numbers all, or all but their last digits. */
export type HiddenData = Secret | `whole ${SecretNumbers}`;
interface Hiding {
  hidden?: readonly HiddenData[];
}
export const hidesPay = ({ hidden = [] }: Hiding): boolean => hidden.includes('pay');
export const hidesTaxIds = ({ hidden = [] }: Hiding): boolean => hidden.includes('taxIds');
export const hidesBirthDates = ({ hidden = [] }: Hiding): boolean => hidden.includes('birthDates');
/** Nothing can be taken out of a file in which numbers and amounts stand. */
export const canDownloadFile = ({ hidden = [] }: Hiding): boolean => !hidden.some((one) => one === 'pay' || one.endsWith('taxIds'));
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

/** Whatever came with links hides the same in all that it leads to. */
function passOn(value: unknown, hidden: readonly HiddenData[]): unknown {
  if (Array.isArray(value)) return value.map((one) => passOn(one, hidden));
  if (!isPlainObject(value)) return value;
  const passed = mapValues(value, (one) => passOn(one, hidden));
  return 'links' in value ? { ...passed, hidden } : passed;
}

/** An answer as the user may see it. */
export const withoutHiddenData = <T>(answer: T, hidden: readonly HiddenData[] = []): T =>
  hidden.length === 0
    ? answer
    : (passOn(
        hidden.reduce((rest, one) => leaveOut[one](rest), answer),
        hidden,
      ) as T);
