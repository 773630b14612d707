import type { Day } from '@vandrel/core/day';
import { dayIn } from '@vandrel/time/clock';
import { workDetailsOfBooking } from '@vandrel/time/labor-levels';
import type { TimeCardShift } from '@vandrel/time/time-cards';
import type { TimesheetDetail } from '@vandrel/time/timesheets';
import { countBy, groupBy, isEqual, sortBy, sumBy, uniq } from 'es-toolkit';

type StoredEntry = Pick<
  TimeCardShift,
  'TimeSlicePostID' | 'ApplyToDate' | 'PayTypeID' | 'TimeDurationSeconds' | 'EmpNoteIn'
>;

/** Returns a key to compare entries. The service rounds the length, but by less than a minute. */
const keyOf = ({ ApplyToDate, PayTypeID, TimeDurationSeconds, EmpNoteIn }: StoredEntry) =>
  JSON.stringify([dayIn(ApplyToDate), PayTypeID, Math.round(TimeDurationSeconds / 60), EmpNoteIn]);

/**
 * Returns true if a timesheet was saved although its response was lost. The service saves all
 * entries or none, so new and deleted entries are enough to decide. A timesheet that only changes
 * entries can simply be sent again.
 */
export function haveArrived(
  details: readonly TimesheetDetail[],
  before: readonly StoredEntry[],
  now: readonly StoredEntry[],
): boolean {
  const named = new Set(details.map((one) => one.TimeSlicePostID));
  const deleted = new Set(details.filter((one) => one.IsDeleted).map((one) => one.TimeSlicePostID));
  const added = details.filter((one) => one.TimeSlicePostID < 0);
  const expected = countBy(
    [
      ...before.filter((one) => !named.has(one.TimeSlicePostID)),
      ...details.filter((one) => !one.IsDeleted),
    ],
    keyOf,
  );
  const found = countBy(now, keyOf);
  return (
    deleted.size + added.length > 0 &&
    !now.some((one) => deleted.has(one.TimeSlicePostID)) &&
    added.map(keyOf).every((key) => (found[key] ?? 0) >= expected[key]!)
  );
}

/**
 * Returns the stored entries, by the ids with which they were sent. Identical new entries are
 * assigned in order.
 */
export function storedEntriesById<
  Stored extends StoredEntry & Pick<TimeCardShift, 'ActualDateTimeIn'>,
>(
  details: readonly TimesheetDetail[],
  before: readonly StoredEntry[],
  now: readonly Stored[],
): ReadonlyMap<number, Stored> {
  const sent = new Set(details.map((one) => one.TimeSlicePostID));
  const found = new Map(
    now.filter((one) => sent.has(one.TimeSlicePostID)).map((one) => [one.TimeSlicePostID, one]),
  );
  if (!haveArrived(details, before, now)) return found;
  const known = new Set(before.map((one) => one.TimeSlicePostID));
  const alike = groupBy(
    sortBy(now, [(one) => known.has(one.TimeSlicePostID), 'ActualDateTimeIn']),
    keyOf,
  );
  const added = details.filter((one) => one.TimeSlicePostID < 0);
  for (const one of sortBy(added, ['ActualDateTimeIn']))
    found.set(one.TimeSlicePostID, alike[keyOf(one)]!.shift()!);
  return found;
}

/** Returns the entries that differ from the stored ones. */
export function detailsNotStored(
  details: readonly TimesheetDetail[],
  now: readonly StoredEntry[],
): readonly TimesheetDetail[] {
  const stored = new Map(now.map((one) => [one.TimeSlicePostID, keyOf(one)]));
  return details.filter((one) => stored.get(one.TimeSlicePostID) !== keyOf(one));
}

/**
 * Returns the days to which the timesheet adds hours, and to which a colleague has added hours
 * since it was opened.
 */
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
  const days = uniq(
    details.filter((one) => one.TimeSlicePostID < 0).map((one) => dayIn(one.ApplyToDate)),
  );
  return days.filter((day) => hoursOn(day, now) > hoursOn(day, before));
}

/**
 * Returns the days on which entries were changed or deleted elsewhere, if this timesheet changes or
 * deletes them as well.
 */
export function daysChangedMeanwhile(
  details: readonly TimesheetDetail[],
  before: readonly TimeCardShift[],
  now: readonly TimeCardShift[],
): readonly Day[] {
  const sent = new Map(details.map((one) => [one.TimeSlicePostID, one]));
  const present = new Map(now.map((one) => [one.TimeSlicePostID, one]));
  const contentOf = (one: TimeCardShift) => [
    keyOf(one),
    one.ActualDateTimeIn,
    one.ActualDateTimeOut,
    workDetailsOfBooking(one),
  ];
  const changed = before.filter((entry) => {
    const change = sent.get(entry.TimeSlicePostID);
    const found = present.get(entry.TimeSlicePostID);
    return change && (found ? !isEqual(contentOf(found), contentOf(entry)) : !change.IsDeleted);
  });
  return uniq(changed.map((one) => dayIn(one.ApplyToDate)));
}
