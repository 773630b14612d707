import type { Day } from '@vandrel/core/day';
import { dayIn } from '@vandrel/time/clock';
import { workDetailsOfBooking } from '@vandrel/time/labor-levels';
import type { TimeCardShift } from '@vandrel/time/time-cards';
import type { TimesheetDetail } from '@vandrel/time/timesheets';
import { countBy, groupBy, isEqual, sortBy, sumBy, uniq } from 'es-toolkit';

type StoredEntry = Pick<TimeCardShift, 'TimeSlicePostID' | 'ApplyToDate' | 'PayTypeID' | 'TimeDurationSeconds' | 'EmpNoteIn'>;

/** What tells one entry from another. The service rounds, but not by minutes. */
const keyOf = ({ ApplyToDate, PayTypeID, TimeDurationSeconds, EmpNoteIn }: StoredEntry) =>
  JSON.stringify([dayIn(ApplyToDate), PayTypeID, Math.round(TimeDurationSeconds / 60), EmpNoteIn]);

/**
 * Whether a timesheet whose answer was lost is there now. The service takes all of it or nothing, so that what is new and what is
 * deleted tell. One that only changes entries can be sent again.
 */
export function haveArrived(details: readonly TimesheetDetail[], before: readonly StoredEntry[], now: readonly StoredEntry[]): boolean {
  const named = new Set(details.map((one) => one.TimeSlicePostID));
  const deleted = new Set(details.filter((one) => one.IsDeleted).map((one) => one.TimeSlicePostID));
  const added = details.filter((one) => one.TimeSlicePostID < 0);
  const expected = countBy([...before.filter((one) => !named.has(one.TimeSlicePostID)), ...details.filter((one) => !one.IsDeleted)], keyOf);
  const found = countBy(now, keyOf);
  return (
    deleted.size + added.length > 0 &&
    !now.some((one) => deleted.has(one.TimeSlicePostID)) &&
    added.map(keyOf).every((key) => (found[key] ?? 0) >= expected[key]!)
  );
}

/**
 * What is stored now of the entries that were sent, by the ids under which they were. Of the new ones, those that are alike come in
 * their order.
 */
export function storedEntriesById<Stored extends StoredEntry & Pick<TimeCardShift, 'ActualDateTimeIn'>>(
  details: readonly TimesheetDetail[],
  before: readonly StoredEntry[],
  now: readonly Stored[],
): ReadonlyMap<number, Stored> {
  const sent = new Set(details.map((one) => one.TimeSlicePostID));
  const found = new Map(now.filter((one) => sent.has(one.TimeSlicePostID)).map((one) => [one.TimeSlicePostID, one]));
  if (!haveArrived(details, before, now)) return found;
  const known = new Set(before.map((one) => one.TimeSlicePostID));
  const alike = groupBy(sortBy(now, [(one) => known.has(one.TimeSlicePostID), 'ActualDateTimeIn']), keyOf);
  const added = details.filter((one) => one.TimeSlicePostID < 0);
  for (const one of sortBy(added, ['ActualDateTimeIn'])) found.set(one.TimeSlicePostID, alike[keyOf(one)]!.shift()!);
  return found;
}

/** The entries of a timesheet that are not stored as they stand in it. */
export function detailsNotStored(details: readonly TimesheetDetail[], now: readonly StoredEntry[]): readonly TimesheetDetail[] {
  const stored = new Map(now.map((one) => [one.TimeSlicePostID, keyOf(one)]));
  return details.filter((one) => stored.get(one.TimeSlicePostID) !== keyOf(one));
}

/** The days to which a timesheet adds hours, and which have more of them now than when it was opened. */
export function daysFilledMeanwhile(
  details: readonly TimesheetDetail[],
  before: readonly StoredEntry[],
  now: readonly StoredEntry[],
): readonly Day[] {
  const hoursOn = (day: Day, entries: readonly StoredEntry[]) =>
    sumBy(
      entries.filter((one) => dayIn(one.ApplyToDate) === day),
      (one) => one.TimeDurationSeconds,
    );
  const days = uniq(details.filter((one) => one.TimeSlicePostID < 0).map((one) => dayIn(one.ApplyToDate)));
  return days.filter((day) => hoursOn(day, now) > hoursOn(day, before));
}

/** The days on which entries that this timesheet changes or deletes are other by now than when it was opened, or gone. */
export function daysChangedMeanwhile(
  details: readonly TimesheetDetail[],
  before: readonly TimeCardShift[],
  now: readonly TimeCardShift[],
): readonly Day[] {
  const sent = new Map(details.map((one) => [one.TimeSlicePostID, one]));
  const present = new Map(now.map((one) => [one.TimeSlicePostID, one]));
  const contentOf = (one: TimeCardShift) => [keyOf(one), one.ActualDateTimeIn, one.ActualDateTimeOut, workDetailsOfBooking(one)];
  const changed = before.filter((entry) => {
    const change = sent.get(entry.TimeSlicePostID);
    const found = present.get(entry.TimeSlicePostID);
    return change && (found ? !isEqual(contentOf(found), contentOf(entry)) : !change.IsDeleted);
  });
  return uniq(changed.map((one) => dayIn(one.ApplyToDate)));
}
