import { TZDateMini } from '@date-fns/tz';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import type { Company } from '@vandrel/sandbox/world';
import { addDays, nextFriday } from 'date-fns';
import { range, sortBy } from 'es-toolkit';
import type { PayPeriod, PayPeriodStatus } from '../src/records/records';
import { bankingDayBefore } from './holidays';

type Always =
  | ('description' | 'startDate' | 'endDate' | 'checkDate' | 'submitDate' | 'submitDateTime')
  | ('payrollClientInfo' | 'checkCount' | 'timeAndAttendanceCheckCount' | 'autoDistBlocked' | 'payPeriodGUID');
/** With all that the sample service knows of it. */
export type KeptPayPeriod = Omit<PayPeriod, Always | 'payPeriodStatusType'> & {
  [Name in Always]: NonNullable<PayPeriod[Name]>;
} & { payPeriodStatusType: { id: PayPeriodStatus } };

export const isOpen = ({ payPeriodStatusType: { id } }: KeptPayPeriod) => id === 'INITIAL' || id === 'ENTRY';
export const isReleased = ({ payPeriodStatusType: { id } }: KeptPayPeriod) => id === 'RELEASED';

/** The usual hours of a week. */
export const standardWeek = 40;
export const weeksOf = ({ startDate, endDate }: KeptPayPeriod) =>
  Math.max(1, Math.round((endDate.getDate().getTime() - startDate.getDate().getTime()) / (7 * 86_400_000)));
/** Nobody works more. */
export const hoursIn = (payPeriod: KeptPayPeriod) => weeksOf(payPeriod) * 7 * 24;

const frequencies = {
  WEEKLY: { id: '1009913', name: 'Weekly', weeks: 1, periods: 52 },
  BI_WEEKLY: { id: '1010035', name: 'Biweekly', weeks: 2, periods: 26 },
} as const;
const frequencyOf = ({ pays = 'WEEKLY' }: Company) => ({ value: pays, ...frequencies[pays] });
const inSpanish: Readonly<Record<string, string>> = { Weekly: 'Semanal', Biweekly: 'Cada dos semanas', Bonuses: 'Bonos' };
/** As its user reads it. */
export const describedIn = (language: 'en' | 'es', payPeriod: KeptPayPeriod): KeptPayPeriod =>
  language === 'es' ? { ...payPeriod, description: inSpanish[payPeriod.description] ?? payPeriod.description } : payPeriod;

/** Of a pay period of its schedule. */
export const weeksBetweenPaydays = (company: Company) => frequencyOf(company).weeks;
/** How many of its kind a year has; a payroll outside the schedule is none of any. */
export const periodsOfYear = ({ frequencyType }: KeptPayPeriod): number | undefined =>
  Object.values(frequencies).find(({ id }) => id === frequencyType?.id)?.periods;

/** The firm needs it a banking day before, by five in the afternoon where the company is. */
export function paidOn(checkDate: Date, { zone }: Company): Pick<KeptPayPeriod, 'checkDate' | 'submitDate' | 'submitDateTime'> {
  const submitDate = bankingDayBefore(checkDate);
  const deadline = new TZDateMini(submitDate.getFullYear(), submitDate.getMonth(), submitDate.getDate(), 17, 0, zone);
  return {
    checkDate: CalendarDate.from(checkDate),
    submitDate: CalendarDate.from(submitDate),
    submitDateTime: deadline.toISOString(),
  };
}

/** One company has been with the firm for three years. */
const firstOf = ({ caid }: Company) => (caid === 'A10150' ? -78 : -2);

/** The payrolls of a company around today: two that are done, the one to enter now, the next, and one outside the schedule. */
export function payPeriodsOf(company: Company, now: Date): KeptPayPeriod[] {
  const { weeks, periods: _periods, ...frequencyType } = frequencyOf(company);
  const days = weeks * 7;
  const payday = nextFriday(addDays(now, 2));
  const period = (number: number, id: PayPeriodStatus, due: Date, more: Partial<KeptPayPeriod>): KeptPayPeriod => ({
    primaryId: { entityKey: `${company.clientId}${number}` },
    payPeriodGUID: `payroll-${company.clientId}-${number}`,
    description: '',
    payPeriodStatusType: { id },
    startDate: CalendarDate.from(addDays(due, company.weekStartsOn - 5 - days)),
    endDate: CalendarDate.from(addDays(due, company.weekStartsOn - 6)),
    ...paidOn(bankingDayBefore(addDays(due, 1)), company),
    payrollClientInfo: { clientNumber: company.displayId },
    checkCount: 0,
    timeAndAttendanceCheckCount: 0,
    autoDistBlocked: false,
    ...more,
  });
  const scheduled = range(firstOf(company), 2).map((at) =>
    period(at < -2 ? 100 - at : at + 3, at < 0 ? 'RELEASED' : 'INITIAL', addDays(payday, at * days), {
      description: frequencyType.name,
      frequencyType,
    }),
  );
  const bonuses = period(5, 'INITIAL', addDays(payday, 5), { description: 'Bonuses' });
  return sortBy([...scheduled, bonuses], [({ checkDate }) => checkDate.getDate().getTime()]);
}
