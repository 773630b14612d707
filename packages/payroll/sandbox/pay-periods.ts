import { TZDateMini } from '@date-fns/tz';
import { daysBetween } from '@vandrel/core/day';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import type { Company, World } from '@vandrel/sandbox/world';
import { addDays, nextFriday } from 'date-fns';
import { range, sortBy } from 'es-toolkit';
import {
  type PayFrequency,
  type PaySchedule,
  periodsPerYear,
} from '../src/pay-schedule/pay-schedule';
import type { PayPeriod, PayPeriodStatus } from '../src/records/records';
import { bankingDayBefore } from './holidays';
import { plannedPeriod } from './schedules';

type DateField = 'startDate' | 'endDate' | 'checkDate' | 'submitDate' | 'submitDateTime';
type RequiredField =
  | DateField
  | 'description'
  | 'payrollClientInfo'
  | 'checkCount'
  | 'timeAndAttendanceCheckCount'
  | 'autoDistBlocked'
  | 'payPeriodGUID';
/** A pay period with all fields that the sample service always has. */
export type KeptPayPeriod = Omit<PayPeriod, RequiredField | 'payPeriodStatusType'> & {
  [Name in RequiredField]: NonNullable<PayPeriod[Name]>;
} & { payPeriodStatusType: { id: PayPeriodStatus } };

export const isOpen = ({ payPeriodStatusType: { id } }: KeptPayPeriod) =>
  id === 'INITIAL' || id === 'ENTRY';
export const isReleased = ({ payPeriodStatusType: { id } }: KeptPayPeriod) => id === 'RELEASED';
/** True for payrolls of a schedule. Others, such as bonuses, are paid in addition. */
export const isScheduled = ({ frequencyType }: KeptPayPeriod) => Boolean(frequencyType);

const frequencies: Readonly<Record<PayFrequency, { id: string; name: string; es: string }>> = {
  WEEKLY: { id: '1009913', name: 'Weekly', es: 'Semanal' },
  BI_WEEKLY: { id: '1010035', name: 'Biweekly', es: 'Cada dos semanas' },
  SEMI_MONTHLY: { id: '1009603', name: 'Twice a month', es: 'Dos veces al mes' },
  MONTHLY: { id: '1010022', name: 'Monthly', es: 'Mensual' },
  QUARTERLY: { id: '1009583', name: 'Quarterly', es: 'Trimestral' },
  SEMI_ANNUALLY: { id: '1009561', name: 'Twice a year', es: 'Semestral' },
  ANNUALLY: { id: '1009644', name: 'Annual', es: 'Anual' },
};
const frequencyOf = ({ pays = 'WEEKLY' }: Pick<Company, 'pays'>) => ({
  value: pays,
  id: frequencies[pays].id,
  name: frequencies[pays].name,
});
export const frequencyName = (company: Company): string => frequencyOf(company).name;
const spanishNames: Readonly<Record<string, string>> = {
  ...Object.fromEntries(Object.values(frequencies).map(({ name, es }) => [name, es])),
  Bonuses: 'Bonos',
};
/** Returns the pay period with its description in the user's language. */
export const describedIn = (language: 'en' | 'es', payPeriod: KeptPayPeriod): KeptPayPeriod =>
  language === 'es'
    ? { ...payPeriod, description: spanishNames[payPeriod.description] ?? payPeriod.description }
    : payPeriod;

/**
 * Returns the number of such pay periods in a year. Undefined for payrolls outside the schedule.
 */
export const periodsPerYearOf = ({ frequencyType }: KeptPayPeriod): number | undefined =>
  frequencyType ? periodsPerYear[frequencyType.value as PayFrequency] : undefined;

const standardWeekHours = 40;
export const standardYearHours = 52 * standardWeekHours;
const daysIn = ({ startDate, endDate }: KeptPayPeriod) =>
  daysBetween(startDate.day, endDate.day) + 1;
const weeksIn = (payPeriod: KeptPayPeriod) => Math.max(1, Math.round((daysIn(payPeriod) - 1) / 7));
/**
 * Returns the usual hours of a pay period. Months don't consist of whole weeks, so they get an
 * equal part of the yearly hours.
 */
export function standardHours(payPeriod: KeptPayPeriod): number {
  const periods = periodsPerYearOf(payPeriod);
  return periods && periods < periodsPerYear.BI_WEEKLY
    ? Number((standardYearHours / periods).toFixed(2))
    : weeksIn(payPeriod) * standardWeekHours;
}
/** Returns the most hours that one worker can have. */
export const maxHoursIn = (payPeriod: KeptPayPeriod) =>
  Math.max(weeksIn(payPeriod) * 7, daysIn(payPeriod)) * 24;

/**
 * Returns the check date and the deadline. The deadline is one banking day earlier, at 5 p.m. in
 * the company's time zone.
 */
export function checkAndSubmitDates(
  checkDate: Date,
  { zone }: Company,
): Pick<KeptPayPeriod, 'checkDate' | 'submitDate' | 'submitDateTime'> {
  const submitDate = bankingDayBefore(checkDate);
  const deadline = new TZDateMini(
    submitDate.getFullYear(),
    submitDate.getMonth(),
    submitDate.getDate(),
    17,
    0,
    zone,
  );
  return {
    checkDate: CalendarDate.from(checkDate),
    submitDate: CalendarDate.from(submitDate),
    submitDateTime: deadline.toISOString(),
  };
}

/** Returns the number of the first pay period. One company has been a client for three years. */
const firstIndexOf = ({ caid }: Company) => (caid === 'A10150' ? -78 : -2);

const newPayPeriod = (
  company: Company,
  number: number,
  values: Partial<KeptPayPeriod> & Pick<KeptPayPeriod, DateField>,
): KeptPayPeriod => ({
  primaryId: { entityKey: `${company.clientId}${number}` },
  payPeriodGUID: `payroll-${company.clientId}-${number}`,
  description: '',
  payPeriodStatusType: { id: 'INITIAL' },
  payrollClientInfo: { clientNumber: company.displayId },
  checkCount: 0,
  timeAndAttendanceCheckCount: 0,
  autoDistBlocked: false,
  ...values,
});

/**
 * Returns a company's payrolls around today: finished ones, the current one, the next one, and one
 * outside the schedule.
 */
function payPeriodsAround(now: Date, company: Company): KeptPayPeriod[] {
  const frequencyType = frequencyOf(company);
  const days = frequencyType.value === 'BI_WEEKLY' ? 14 : 7;
  const nextPayday = nextFriday(addDays(now, 2));
  const datesFor = (payday: Date) => ({
    startDate: CalendarDate.from(addDays(payday, company.weekStartsOn - 5 - days)),
    endDate: CalendarDate.from(addDays(payday, company.weekStartsOn - 6)),
    ...checkAndSubmitDates(bankingDayBefore(addDays(payday, 1)), company),
  });
  // The next payroll has the index 0.
  const scheduled = range(firstIndexOf(company), 2).map((index) => {
    const number = index < -2 ? 100 - index : index + 3;
    return newPayPeriod(company, number, {
      payPeriodStatusType: { id: index < 0 ? 'RELEASED' : 'INITIAL' },
      ...datesFor(addDays(nextPayday, index * days)),
      description: frequencyType.name,
      frequencyType,
    });
  });
  const bonuses = newPayPeriod(company, 5, {
    ...datesFor(addDays(nextPayday, 5)),
    description: 'Bonuses',
  });
  return sortBy([...scheduled, bonuses], [({ checkDate }) => checkDate.getDate().getTime()]);
}

const firstPayPeriods = (schedule: PaySchedule, company: Company): KeptPayPeriod[] =>
  range(3).map((index) => {
    const { startDate, endDate, actualCheckDate } = plannedPeriod(schedule, index);
    const frequencyType = frequencyOf({ pays: schedule.frequency });
    return newPayPeriod(company, index + 1, {
      startDate: CalendarDate.of(startDate),
      endDate: CalendarDate.of(endDate),
      ...checkAndSubmitDates(CalendarDate.of(actualCheckDate).getDate(), company),
      description: frequencyType.name,
      frequencyType,
    });
  });

/**
 * Returns a function for all payrolls of a company. Those of a new client follow its schedule until
 * pay has been entered.
 */
export function payPeriodReader(company: Company, world: World): () => KeptPayPeriod[] {
  if (!company.isNew) {
    const payPeriods = payPeriodsAround(world.now(), company);
    return () => payPeriods;
  }
  const schedules = world.book('paySchedules', company);
  let payPeriods: KeptPayPeriod[] = [];
  let scheduleOfPayPeriods: PaySchedule | undefined;
  return () => {
    const { activeSchedule } = schedules;
    const hasNoPayYet = payPeriods.every(
      ({ payPeriodStatusType }) => payPeriodStatusType.id === 'INITIAL',
    );
    if (activeSchedule !== scheduleOfPayPeriods && hasNoPayYet) {
      scheduleOfPayPeriods = activeSchedule;
      payPeriods = activeSchedule ? firstPayPeriods(activeSchedule, company) : [];
    }
    return payPeriods;
  };
}
