import { addDays, weekdayOf } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import type { TimeBook } from '../book';
import { usualPlace } from './planned-shift';
import { bakery, wantedSaturday, wantsMore } from './usual';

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
  const crew = ['Moreno', 'Zhang', 'Usmani', 'Quispe', 'Khalil', 'Santos', 'Haas'].map((name) =>
    people.find(({ lastName }) => lastName === name),
  );
  if (company.caid !== bakery || crew.includes(undefined)) return;
  const [baker, early, lead, late, driver, helper, seller] = crew as [
    Person,
    Person,
    Person,
    Person,
    Person,
    Person,
    Person,
  ];
  const next = (weekday: number) => addDays(today, ((weekday - weekdayOf(today) + 6) % 7) + 1);
  const inTwoMonths = addDays(today, 60);
  const own = { where: usualPlace, segments: [], note: '' };

  // Two shifts at the same time.
  const where = { ...usualPlace, LaborLevelDetailID: shop };
  const start = `${next(friday)}T11:00:00`;
  roster.add({
    ...own,
    weid: baker.weid,
    start,
    end: `${next(friday)}T15:00:00`,
    where,
    note: 'Please help in the shop.',
  });
  // The shift ends before its meal begins.
  for (const shift of roster.shiftsOn(early, next(thursday)))
    roster.change(shift, { end: `${next(thursday)}T07:30:00` });
  const [dayOff] = timeOff
    .daysOffBetween(lead, addDays(today, 1), inTwoMonths)
    .filter(({ status }) => status === 'approved');
  if (dayOff) roster.add({ ...own, weid: lead.weid, start: dayOff.start, end: dayOff.end });
  for (const person of [baker, early, lead]) roster.markAsTold(person, today, inTwoMonths);

  // Two employees are off on a Saturday but would like to work.
  const saturday = wantedSaturday(today);
  for (const person of people.filter((one) => wantsMore(one, company)).slice(0, 2)) {
    for (const shift of roster.shiftsOn(person, saturday)) roster.remove(shift);
    roster.markAsTold(person, saturday, saturday);
  }

  // An employee is off on the Tuesday after, so that a colleague could swap with them.
  const tuesday = addDays(saturday, 3);
  for (const shift of roster.shiftsOn(seller, tuesday)) roster.remove(shift);
  roster.markAsTold(seller, tuesday, tuesday);

  // Drafts, which only planners see.
  const later = addDays(next(thursday), 7);
  for (const shift of roster.shiftsOn(driver, later))
    roster.drafts.save({ ...shift, end: `${later}T13:00:00` }, shift);
  roster.drafts.save({
    ...own,
    weid: helper.weid,
    start: `${addDays(later, -3)}T09:00:00`,
    end: `${addDays(later, -3)}T13:00:00`,
  });

  const day = addDays(next(friday), 7);
  for (const shift of roster.shiftsOn(late, day))
    roster.change(shift, { note: 'Please bring the keys.' });
}
