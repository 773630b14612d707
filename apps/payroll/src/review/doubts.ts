import { BigDecimal } from '@vandrel/framework/big-decimal';
import { figureOf } from '@vandrel/payroll/figures';
import type { PayPeriod } from '@vandrel/payroll/records';
import { compact, uniqBy } from 'es-toolkit';
import type { ChecksItem } from '../model/checks-item';
import { isOnLeave, type TimeCards } from '../time-cards/time-cards';

/** Outside the schedule, as for bonuses, nobody is paid for their time. */
type Reviewed = Pick<PayPeriod, 'startDate' | 'frequencyType'>;

const getsNothing = ({ totals }: ChecksItem) => totals.amount?.equals(BigDecimal.ZERO) ?? false;

/** The service doesn’t say whether they get only extra pay. */
const isUntold = ({ hasOnlyExtraPay }: ChecksItem, { frequencyType }: Reviewed) => hasOnlyExtraPay === undefined && Boolean(frequencyType);
/** Then the checks of people paid by the hour do. */
const lacksWordOfHours = (payee: ChecksItem, payroll: Reviewed) => payee.workerPayType === 'HOURLY' && isUntold(payee, payroll);

/** A bonus or the like, and neither salary nor hours. */
export function getsOnlyExtraPay(payee: ChecksItem, payroll: Reviewed): boolean {
  const isWithoutHours = () => lacksWordOfHours(payee, payroll) && payee.ownChecks?.every((check) => !check.paysTime);
  return payee.hasOnlyExtraPay ?? isWithoutHours() ?? false;
}

const hasRaise = ({ worker }: ChecksItem, { frequencyType }: Reviewed) => Boolean(worker?.defaultSplitPayRate && frequencyType);

/** What is wrong with their pay shows only in their checks. */
export const needsChecks = (payee: ChecksItem, payroll: Reviewed): boolean =>
  // Without hours, or pay, they may only make up for a check that is voided in the same payroll.
  getsNothing(payee) ||
  (lacksWordOfHours(payee, payroll) && !payee.totals.hours?.isGreaterThan(BigDecimal.ZERO)) ||
  hasRaise(payee, payroll);

/** So many times what somebody usually gets: a rate or an amount may lack its point. */
const farAbove = new BigDecimal(5);
const workweek = new BigDecimal(40);
/** Who has worked little may get a bonus with it: their usual pay is that of a week at least. */
export function isFarAboveUsual({ totals: { amount, hours }, worker }: Pick<ChecksItem, 'totals' | 'worker'>): boolean {
  const { AMOUNT, HOUR } = worker?.allPayRates ?? {};
  const usual = figureOf(AMOUNT) ?? figureOf(HOUR)?.times(hours?.isGreaterThan(workweek) ? hours : workweek);
  return Boolean(usual?.isGreaterThan(BigDecimal.ZERO) && amount?.isGreaterThan(usual.times(farAbove)));
}

/** A salary looks like any other amount: all that can be told is that theirs can’t be among what they get. */
function isBelowSalary(payee: ChecksItem, payroll: Reviewed): boolean {
  const salary = payee.workerPayType === 'SALARY' && isUntold(payee, payroll) && figureOf(payee.worker?.allPayRates?.AMOUNT);
  return Boolean(salary && payee.totals.amount?.isLessThan(salary));
}

/** Their pay has changed within the pay period, as on January 1, and all of it is a whole salary, or hours at a rate that nobody has typed. */
function isAtOneRate(payee: ChecksItem, payroll: Reviewed): boolean {
  const { worker, ownChecks } = payee;
  if (!ownChecks || !hasRaise(payee, payroll)) return false;
  const { payRateTypeId, rate: former } = worker!.defaultSplitPayRate!;
  if (payRateTypeId === 'AMOUNT') {
    const salaries = compact([former, worker!.allPayRates?.AMOUNT].map(figureOf));
    const amounts = ownChecks.flatMap((check) => check.addsToPayEarnings.map((line) => line.total));
    return amounts.some((amount) => amount && salaries.some((salary) => salary.equals(amount)));
  }
  const lines = ownChecks.flatMap((check) => check.hourlyLines.filter((line) => !line.overtimeFactor?.isGreaterThan(new BigDecimal(1))));
  return lines.every(({ overrideRate }) => !overrideRate) && uniqBy(lines, ({ rate }) => `${rate}`).length === 1;
}

type Rule = (payee: ChecksItem, payroll: Reviewed, card: TimeCards[string] | undefined) => boolean;
/** Why somebody’s check may pay the wrong amount: what is surest first, since one reason is told, and only the first names show. */
const rules = {
  // All that it paid was taken off it.
  noPay: (payee) => getsNothing(payee) && Boolean(payee.ownChecks?.some((check) => check.isEmptied)),
  // They come with the regular payroll, too.
  extraWages: ({ hasWages }, { frequencyType }) => !frequencyType && hasWages,
  belowSalary: isBelowSalary,
  // Checks that are created for everybody may pay them their standard hours, and not those that they worked.
  onLeave: ({ worker }, { frequencyType }, card) => Boolean(frequencyType) && isOnLeave(worker) && card !== 'approved',
  oneRate: isAtOneRate,
  changedTimeCard: ({ isTimeCardChanged }, _payroll, card) => isTimeCardChanged && card !== 'open',
  // It may have been approved until its hours were taken over.
  openTimeCard: (_payee, _payroll, card) => card === 'open',
  unpaidStart: ({ hasUnpaidStart }) => hasUnpaidStart,
  unpaidSalary: ({ isLastSalaryUnpaid }) => isLastSalaryUnpaid,
  // A salary and standard hours are those of the whole pay period.
  isNew: ({ worker }, { startDate, frequencyType }, card) =>
    Boolean(frequencyType && startDate && (worker?.firstDay ?? '') > startDate.day) && card !== 'approved',
} satisfies Record<string, Rule>;

export type Doubt = 'farAbove' | keyof typeof rules;
export const doubts = ['farAbove', ...Object.keys(rules)] as readonly Doubt[];

export function doubtAbout(payee: ChecksItem, payroll: Reviewed, timeCards: TimeCards | undefined): Doubt | undefined {
  if (isFarAboveUsual(payee)) return 'farAbove';
  // What they lack is told by itself.
  if (getsOnlyExtraPay(payee, payroll)) return undefined;
  const card = payee.workerPayType === 'HOURLY' ? timeCards?.[payee.getEmploymentId()] : undefined;
  return (Object.entries(rules) as [Doubt, Rule][]).find(([, applies]) => applies(payee, payroll, card))?.[0];
}
