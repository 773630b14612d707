import { addDays, weekdayOf } from '@vandrel/core/day';
import type { TimeBook } from '../book';
import { usualWorkDetails } from './planned-shift';
import { bakery, wantedSaturday, wantsMoreHours } from './usual';

const thursday = 4;
const friday = 5;
const shop = 113;

/**
 * Adds some changes to the weekly shifts: several conflicts, and a change of which the employee
 * hasn't been notified.
 */
export function addSampleScheduleChanges({
  company,
  people,
  roster,
  timeOff,
  today,
}: TimeBook): void {
  if (company.caid !== bakery) return;
  const find = (lastName: string) => people.find((one) => one.lastName === lastName);
  const baker = find('Moreno');
  const earlyWorker = find('Zhang');
  const lead = find('Usmani');
  const lateWorker = find('Quispe');
  const driver = find('Khalil');
  const helper = find('Santos');
  const seller = find('Haas');
  // Tests may have removed one of them.
  if (!baker || !earlyWorker || !lead || !lateWorker || !driver || !helper || !seller) return;
  const nextDate = (weekday: number) => addDays(today, ((weekday - weekdayOf(today) + 6) % 7) + 1);
  const inTwoMonths = addDays(today, 60);
  const plainShift = { workDetails: usualWorkDetails, segments: [], note: '' };

  // Two shifts at the same time.
  roster.add({
    ...plainShift,
    weid: baker.weid,
    start: `${nextDate(friday)}T11:00:00`,
    end: `${nextDate(friday)}T15:00:00`,
    workDetails: { ...usualWorkDetails, LaborLevelDetailID: shop },
    note: 'Please help in the shop.',
  });
  // The shift ends before its meal begins.
  for (const shift of roster.shiftsOn(earlyWorker, nextDate(thursday)))
    roster.change(shift, { end: `${nextDate(thursday)}T07:30:00` });
  const [dayOff] = timeOff
    .daysOffBetween(lead, addDays(today, 1), inTwoMonths)
    .filter(({ status }) => status === 'approved');
  if (dayOff) roster.add({ ...plainShift, weid: lead.weid, start: dayOff.start, end: dayOff.end });
  for (const person of [baker, earlyWorker, lead])
    roster.markAsNotified(person, today, inTwoMonths);

  // Two employees are off on a Saturday but would like to work.
  const saturday = wantedSaturday(today);
  for (const person of people.filter((one) => wantsMoreHours(one, company)).slice(0, 2)) {
    for (const shift of roster.shiftsOn(person, saturday)) roster.remove(shift);
    roster.markAsNotified(person, saturday, saturday);
  }

  // An employee is off on the Tuesday after, so that a colleague could swap with them.
  const tuesday = addDays(saturday, 3);
  for (const shift of roster.shiftsOn(seller, tuesday)) roster.remove(shift);
  roster.markAsNotified(seller, tuesday, tuesday);

  // Drafts, which only planners see.
  const weekLater = addDays(nextDate(thursday), 7);
  for (const shift of roster.shiftsOn(driver, weekLater))
    roster.drafts.save({ ...shift, end: `${weekLater}T13:00:00` }, shift);
  roster.drafts.save({
    ...plainShift,
    weid: helper.weid,
    start: `${addDays(weekLater, -3)}T09:00:00`,
    end: `${addDays(weekLater, -3)}T13:00:00`,
  });

  const day = addDays(nextDate(friday), 7);
  for (const shift of roster.shiftsOn(lateWorker, day))
    roster.change(shift, { note: 'Please bring the keys.' });
}
