import { addDays, type Day, dayOf, daysBetween, quarterOf, weekdayOf } from '@vandrel/core/day';
import type { Company, World } from '@vandrel/sandbox/world';
import { memoize, range } from 'es-toolkit';
import { bankingDayOnOrBefore } from './banking-days';

const friday = 5;

/** The past and future paydays of a company. They match the pay periods of its payroll. */
export class Paydays {
  private readonly paydaysByNumber = new Map<number, Day>();
  readonly isWeekly: boolean;
  private readonly step: number;
  private readonly anchor: Day;

  /** Without `company`, the paydays count from today. */
  constructor(company: Company | undefined, world: World) {
    this.isWeekly = company?.pays !== 'BI_WEEKLY';
    this.step = this.isWeekly ? 7 : 14;
    const scheduled =
      company &&
      world.book('payroll', company).payPeriods.find(({ frequencyType }) => frequencyType);
    const paid = scheduled?.checkDate.day ?? company?.today ?? dayOf(world.now());
    // The usual payday is Friday. Before a holiday, the company pays earlier in that week.
    this.anchor = addDays(paid, friday - weekdayOf(paid));
  }

  get paydaysPerYear(): number {
    return this.isWeekly ? 52 : 26;
  }

  between(first: Day, last: Day): Day[] {
    const firstNumber = Math.floor(daysBetween(this.anchor, first) / this.step);
    const lastNumber = Math.ceil(daysBetween(this.anchor, last) / this.step) + 1;
    return range(firstNumber, Math.max(firstNumber, lastNumber + 1))
      .map((number) => this.paydayWith(number))
      .filter((day) => day >= first && day <= last);
  }
  after(day: Day, count: number): Day[] {
    return this.between(addDays(day, 1), addDays(day, (count + 2) * this.step)).slice(0, count);
  }

  readonly isLastOfQuarter = memoize(
    (day: Day): boolean => quarterOf(this.after(day, 1)[0]!) !== quarterOf(day),
  );

  /** Returns a payday by its number. The number of the `anchor` is 0. */
  private paydayWith(number: number): Day {
    const payday =
      this.paydaysByNumber.get(number) ??
      bankingDayOnOrBefore(addDays(this.anchor, number * this.step));
    this.paydaysByNumber.set(number, payday);
    return payday;
  }
}
