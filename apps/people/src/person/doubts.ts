import { addDays, addYears, type Day, today } from '@vandrel/core/day';
import { dates } from '@vandrel/framework/kit/dates';
import { textBy } from '@vandrel/framework/locale';
import { rateText } from '@vandrel/framework/money';
import { mustAgreeTo } from '@vandrel/framework/notifications';
import type { NewWorker } from '@vandrel/people/adding';
import { isDoubtfulPay } from '@vandrel/people/pay';
import type { Key } from '../texts/en';

const textOf = textBy<Key>();

interface Typed extends Partial<Pick<NewWorker, 'workerType' | 'pay' | 'birthDate' | 'hireDate'>> {
  /** Of a name or an address. */
  effectiveDate?: Day;
}

/** What is likely a slip, such as a year, or a salary by the hour: empty for nothing. Contractors may be paid by the job. */
export function doubtsOf({ workerType, pay, birthDate, hireDate, effectiveDate }: Typed, now = today()): string {
  const isOutside = (day: Day | undefined, from: Day, to: Day) => day && (day < from || day > to);
  const first = hireDate && hireDate > now ? hireDate : now;
  const doubts = [
    workerType !== 'CONTRACTOR' &&
      pay &&
      isDoubtfulPay(pay.amount, pay.per) &&
      `${rateText(pay.amount)} ${textOf(`people.add.per.${pay.per}`)}`,
    isOutside(hireDate, addYears(now, -60), addYears(now, 1)) && `${textOf('people.add.firstDay')}: ${dates.day(hireDate)}`,
    isOutside(birthDate, addYears(now, -100), addYears(first, -14)) && `${textOf('people.personal.birthday')}: ${dates.day(birthDate)}`,
    isOutside(effectiveDate, addYears(now, -1), addYears(now, 1)) && `${textOf('people.approval.from')}: ${dates.day(effectiveDate)}`,
  ];
  return doubts.filter(Boolean).join(' · ');
}

/** Around the turn of a year, a day of the coming weeks is easily entered with the year before. */
export function isYearBefore(day: Day | undefined, now = today()): boolean {
  const meant = day && addYears(day, 1);
  return Boolean(meant) && /-0[12]-/.test(meant!) && meant! >= addDays(now, -14) && meant! <= addDays(now, 60);
}

/** Of one person: a file may hold many who began about a year ago. */
export async function askAboutDoubts(typed: Typed): Promise<void> {
  const { hireDate, effectiveDate } = typed;
  const doubts = [
    doubtsOf(typed),
    isYearBefore(hireDate) && `${textOf('people.add.firstDay')}: ${dates.day(hireDate)}`,
    isYearBefore(effectiveDate) && `${textOf('people.approval.from')}: ${dates.day(effectiveDate)}`,
  ]
    .filter(Boolean)
    .join(' · ');
  if (!doubts) return;
  await mustAgreeTo({
    header: 'people.add.doubtful' satisfies Key,
    text: 'people.add.doubtfulText' satisfies Key,
    args: doubts,
    yes: 'qel.core.label.save',
  });
}
