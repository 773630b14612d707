import { addDays, type Day, dayOf, isDay, weekStart } from '@vandrel/core/day';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import type { Company } from '@vandrel/sandbox/world';
import { compact, range } from 'es-toolkit';
import {
  areSemiMonthlyStarts,
  checkDateBounds,
  firstPeriodEnd,
  type PayFrequency,
  type PaySchedule,
  payday,
  periodAt,
  periodsPerYear,
  type ScheduledPeriod,
} from '../src/pay-schedule/pay-schedule';
import { bankingDayBefore, isBankingDay } from './holidays';
import type { Refusal } from './messages';

const dateOf = (day: Day) => CalendarDate.of(day).getDate();
/** False for dates that don't exist, such as February 30. */
const isRealDay = (day = '') => isDay(day) && addDays(day, 0) === day;
const isBankingDate = (day: Day) => isBankingDay(dateOf(day));
/** Returns the last day on which the firm accepts the payroll. */
const submissionDeadlineFor = (checkDate: Day): Day => dayOf(bankingDayBefore(dateOf(checkDate)));

/** A period with its real dates, which are banking days. */
export interface PlannedPeriod extends ScheduledPeriod {
  actualCheckDate: Day;
  actualReportingDate: Day;
}
export function plannedPeriod(schedule: PaySchedule, number: number): PlannedPeriod {
  const period = periodAt(schedule, number);
  const actualCheckDate = payday(
    period.calculatedCheckDate,
    schedule.checkDateAdjustment,
    isBankingDate,
  );
  return {
    ...period,
    actualCheckDate,
    actualReportingDate: submissionDeadlineFor(actualCheckDate),
  };
}

/** The pay frequency of a new client until it chooses one. */
const defaultFrequency: PayFrequency = 'BI_WEEKLY';
/** Returns the number of paydays in a year. A yearly salary is divided by it. */
export const paydaysPerYearOf = ({ pays, isNew }: Company): number =>
  periodsPerYear[pays ?? (isNew ? defaultFrequency : 'WEEKLY')];

/**
 * The pay schedule of a new client. Frequency, schedule and reminder rules are stored separately.
 */
export class PayScheduleBook {
  frequency: PayFrequency | undefined;
  /** Always replaced as a whole, because payroll compares the objects to notice changes. */
  schedule: (PaySchedule & { scheduleId: string }) | undefined;
  appointmentRuleId: string | undefined;

  constructor(private readonly company: Company) {
    // One of the new clients has already completed its schedule.
    if (company.isNew && company.caid === 'A10172') this.complete();
  }

  /** The schedule that payroll uses. Undefined until the reminder rules are set. */
  get activeSchedule(): PaySchedule | undefined {
    return this.appointmentRuleId ? this.schedule : undefined;
  }
  get firstCheckDate(): Day | undefined {
    return this.schedule && plannedPeriod(this.schedule, 0).actualCheckDate;
  }

  preview(schedule: PaySchedule): PlannedPeriod[] {
    return range(periodsPerYear[schedule.frequency]).map((number) =>
      plannedPeriod(schedule, number),
    );
  }

  /** Saves the schedule. It replaces the existing one. */
  saveSchedule({ frequency, checkDateAdjustment, scheduleDetails }: PaySchedule): string {
    const scheduleId = this.schedule?.scheduleId ?? `${this.company.clientId}01`;
    this.schedule = { scheduleId, frequency, checkDateAdjustment, scheduleDetails };
    this.changeFrequency(frequency);
    return scheduleId;
  }
  saveAppointmentRule(): string {
    this.appointmentRuleId ??= `${this.company.clientId}02`;
    return this.appointmentRuleId;
  }

  faultsIn({ frequency, checkDateAdjustment, scheduleDetails = [] }: PaySchedule): Refusal[] {
    if (!Object.hasOwn(periodsPerYear, frequency ?? ''))
      return [{ id: 'SCHEDULE131', field: 'frequency' }];
    const cycleCount = frequency === 'SEMI_MONTHLY' ? 2 : 1;
    const missingDates = range(cycleCount).flatMap((index) => {
      const { initialStartDate, initialCalculatedCheckDate } = scheduleDetails[index] ?? {};
      return compact([
        !isRealDay(initialStartDate) &&
          fault('SCHEDULE132', index, 'initialStartDate', `${index + 1}`),
        !isRealDay(initialCalculatedCheckDate) &&
          fault('SCHEDULE133', index, 'initialCalculatedCheckDate', `${index + 1}`),
      ]);
    });
    if (missingDates.length > 0) return missingDates;

    const cycles = scheduleDetails.slice(0, cycleCount);
    const [first, second] = cycles.map((cycle) => cycle.initialStartDate) as [Day, Day?];
    if (second && !areSemiMonthlyStarts(first, second))
      return [fault('SCHEDULE134', 1, 'initialStartDate', second)];

    const schedule = { frequency, checkDateAdjustment, scheduleDetails: cycles };
    return cycles.flatMap(({ initialCalculatedCheckDate: payday }, index) => {
      const end = second ? periodAt(schedule, index).endDate : firstPeriodEnd(frequency, first);
      const { earliest, latest } = checkDateBounds(frequency, end, '');
      const field = 'initialCalculatedCheckDate';
      if (payday < earliest || payday > latest)
        return [fault('SCHEDULE135', index, field, end, earliest, latest, payday)];
      // A date that was saved before may be in the past.
      const isSaved = this.schedule?.scheduleDetails[index]?.initialCalculatedCheckDate === payday;
      const isTooLate = plannedPeriod(schedule, index).actualReportingDate < this.company.today;
      return isTooLate && !isSaved
        ? [fault('SCHEDULE136', index, field, payday, this.firstPossiblePayday)]
        : [];
    });
  }

  private get firstPossiblePayday(): Day {
    let day = this.company.today;
    while (!isBankingDate(day) || submissionDeadlineFor(day) < this.company.today)
      day = addDays(day, 1);
    return day;
  }

  /**
   * Changes the number of paydays. Salaries are stored per payday, so they are converted to keep
   * the yearly salary.
   */
  private changeFrequency(frequency: PayFrequency): void {
    const { company } = this;
    const paydaysBefore = new BigDecimal(paydaysPerYearOf(company));
    company.pays = frequency;
    const paydaysAfter = new BigDecimal(paydaysPerYearOf(company));
    if (paydaysBefore.equals(paydaysAfter)) return;
    for (const { pay } of company.everybody)
      if (pay.type === 'salary' && pay.rate)
        pay.rate = new BigDecimal(pay.rate)
          .times(paydaysBefore)
          .dividedBy(paydaysAfter)
          .toString(2);
  }

  private complete(): void {
    const start = weekStart(addDays(this.company.today, 7), 1);
    this.frequency = defaultFrequency;
    this.saveSchedule({
      frequency: defaultFrequency,
      checkDateAdjustment: 'BEFORE',
      scheduleDetails: [
        { cycleNumber: 1, initialStartDate: start, initialCalculatedCheckDate: addDays(start, 18) },
      ],
    });
    this.saveAppointmentRule();
  }
}

const fault = (id: Refusal['id'], cycle: number, field: string, ...args: string[]): Refusal => ({
  id,
  args: args.map((arg) => (isDay(arg) ? CalendarDate.of(arg) : arg)),
  field: `scheduleDetails.${cycle}.${field}`,
});
