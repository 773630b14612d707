import { addDays, type Day, daysBetween, daysFrom, weekdayOf } from '@vandrel/core/day';
import { SingleEntry } from '@vandrel/framework/sent-once';
import type { TimeAccount } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import { LaborLevels } from '@vandrel/time/labor-levels';
import type { WallClock, WorkDetails } from '@vandrel/time/records';
import type { ScheduleTemplate, TemplateShift, TemplateShiftDetail } from '@vandrel/time/schedule';
import { type EditedShift, lengthOf, moment, nowhere, type PolicyOf, timeOf, timesOf } from '@vandrel/time/segments';
import { chosenIn, levelsOf, timeIn } from '@vandrel/time/shift-entry';
import { compact, isEqual, sortBy } from 'es-toolkit';

/** The days of a template, as they are where it begins on its reference date. A shift over its end goes on after them. */
export interface TemplateDays {
  first: Day;
  count: number;
}
export const daysOf = ({ ReferenceDate, NoOfDays }: Pick<ScheduleTemplate, 'ReferenceDate' | 'NoOfDays'>): TemplateDays => ({
  first: dayIn(ReferenceDate),
  count: NoOfDays,
});
export const dayNumbered = ({ first }: TemplateDays, number: number): Day => addDays(first, number - 1);
/** From 1. After the last day comes the first one. */
export const numberOf = ({ first, count }: TemplateDays, day: Day): number => (daysBetween(first, day) % count) + 1;

/** A shift of a template as it is edited. */
export interface TemplateShiftEntry extends EditedShift<TemplateShiftDetail> {
  details: WorkDetails;
  applyToAllDays: boolean;
  excludeWeekends: boolean;
}

/** No policy holds before the shift is somebody’s: what is no work isn’t counted. */
export const unpaid: PolicyOf = () => ({ isPaid: false });

export function newTemplateShift(days: TemplateDays, number = 1): TemplateShiftEntry {
  const day = dayNumbered(days, number);
  const times = { startDay: day, start: '', endDay: day, end: '' };
  return { ...times, meals: [], transfers: [], details: nowhere, applyToAllDays: false, excludeWeekends: false };
}

export function templateEntryOf(days: TemplateDays, shift: TemplateShift): TemplateShiftEntry {
  /** How many days after the one on which the shift begins. */
  const after = (number: number) => (number - shift.DayIndexIn + days.count) % days.count;
  const startDay = dayNumbered(days, shift.DayIndexIn);
  const [start, end] = [timeIn(shift.ShiftStartDate), timeIn(shift.ShiftEndDate)];
  // In a template of one day a night shift ends on the day on which it begins: in the next round.
  const rounds = shift.DayIndexIn === shift.DayIndexOut && end <= start ? 1 : 0;
  const segments = compact(shift.ShiftDetails ?? []).map((stored, id) => ({
    id,
    stored,
    start: timeIn(stored.ShiftDetailStartDate),
    day: after(stored.DayIndexIn),
    details: chosenIn(stored),
  }));
  const isTransfer = ({ stored }: (typeof segments)[number]) => stored.PayType === 'Transfer';
  return {
    startDay,
    start,
    endDay: addDays(startDay, after(shift.DayIndexOut) + rounds * days.count),
    end,
    meals: segments
      .filter((one) => !isTransfer(one))
      .map((one) => ({ ...one, isBreak: one.stored.PayType === 'Break', end: timeIn(one.stored.ShiftDetailEndDate) })),
    transfers: segments.filter(isTransfer),
    details: chosenIn(shift),
    applyToAllDays: false,
    excludeWeekends: false,
  };
}

/** A template of one day has no room for a shift that lasts as long. */
export const fits = (days: TemplateDays, entry: TemplateShiftEntry): boolean => (lengthOf(entry) ?? 0) < days.count * 1440;

function templateShiftOf(days: TemplateDays, entry: TemplateShiftEntry, before?: TemplateShift): TemplateShift {
  const between = (start: WallClock, end: WallClock) => ({
    DayIndexIn: numberOf(days, dayIn(start)),
    DayIndexOut: numberOf(days, dayIn(end)),
  });
  const detail = (
    PayType: TemplateShiftDetail['PayType'],
    { stored, details }: { stored?: TemplateShiftDetail; details: WorkDetails },
    start: WallClock,
    end: WallClock,
  ): TemplateShiftDetail => ({
    ...between(start, end),
    ...levelsOf(details),
    ShiftDetailID: stored?.ShiftDetailID ?? 0,
    PayType,
    ShiftDetailStartDate: start,
    ShiftDetailEndDate: end,
  });
  const [start, end] = [moment(entry.startDay, entry.start), moment(entry.endDay, entry.end)];
  return {
    ...between(start, end),
    ...levelsOf(entry.details),
    ShiftID: before?.ShiftID ?? 0,
    ShiftStartDate: start,
    ShiftEndDate: end,
    ColorCode: before?.ColorCode ?? '',
    ShiftDetails: [
      ...entry.meals.map((meal) => {
        const times = timesOf(entry, meal);
        return detail(meal.isBreak ? 'Break' : 'Meal', meal, times.start, times.end);
      }),
      ...entry.transfers.map((transfer) => detail('Transfer', transfer, timeOf(entry, transfer), timeOf(entry, transfer))),
    ],
  };
}

/** On which days of the template the shift is to begin. */
function startsOf(days: TemplateDays, { startDay, applyToAllDays, excludeWeekends }: TemplateShiftEntry): Day[] {
  if (!applyToAllDays) return [startDay];
  const all = daysFrom(days.first, addDays(days.first, days.count - 1));
  return excludeWeekends ? all.filter((day) => weekdayOf(day) % 6 !== 0) : all;
}

/** Saves the shifts of a template. Whoever tries again after a failure gets none of them twice. */
export class TemplateShiftSaving {
  private readonly entries = new Map<string, { once: SingleEntry; isDone: boolean }>();

  async save(
    account: TimeAccount,
    template: Pick<ScheduleTemplate, 'ScheduleTempID' | 'ReferenceDate' | 'NoOfDays'>,
    entry: TemplateShiftEntry,
    before?: TemplateShift,
  ) {
    const days = daysOf(template);
    const nights = daysBetween(entry.startDay, entry.endDay);
    const asked = { ScheduleTemplateId: template.ScheduleTempID };
    for (const startDay of startsOf(days, entry)) {
      const Shift = templateShiftOf(days, { ...entry, startDay, endDay: addDays(startDay, nights) }, before);
      const name = JSON.stringify(Shift);
      const sent = this.entries.get(name) ?? { once: new SingleEntry(), isDone: false };
      this.entries.set(name, sent);
      if (sent.isDone) continue;
      const isThere = async () => {
        const { Shifts } = await account.call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_SCHEDULE_TEMPLATE_SHIFTS', asked);
        return compact(Shifts ?? []).some((one) => isSame(one, Shift));
      };
      await sent.once.send(() => account.call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.ADD_EDIT_TEMPLATE_SHIFT', { ...asked, Shift }), isThere);
      sent.isDone = true;
    }
  }
}

/** What the service keeps of a shift, whatever ids it gives it. */
function standing(shift: TemplateShift) {
  const details = compact(shift.ShiftDetails ?? []).map((one) => [
    one.DayIndexIn,
    timeIn(one.ShiftDetailStartDate),
    one.PayType === 'Transfer' ? '' : timeIn(one.ShiftDetailEndDate),
    one.PayType,
    chosenIn(one),
  ]);
  const times = [shift.DayIndexIn, shift.DayIndexOut, timeIn(shift.ShiftStartDate), timeIn(shift.ShiftEndDate)];
  return [times, chosenIn(shift), sortBy(details, [String])];
}
const isSame = (one: TemplateShift, other: TemplateShift) => isEqual(standing(one), standing(other));

/** Where the work of a company can be booked. */
export async function readAllLevels(account: TimeAccount): Promise<LaborLevels> {
  const [{ value }, hierarchy] = await Promise.all([
    account.call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL', {}),
    account.call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVELHIERARCHY', {}),
  ]);
  return new LaborLevels(compact(value ?? []), hierarchy);
}
