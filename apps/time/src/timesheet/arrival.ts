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

const idOf = (entry: StoredEntry) => entry.TimeSlicePostID;
/** New entries have negative ids until they are stored. */
const isNew = (entry: StoredEntry) => idOf(entry) < 0;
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
  storedBefore: readonly StoredEntry[],
  storedNow: readonly StoredEntry[],
): boolean {
  const sentIds = new Set(details.map(idOf));
  const deletedIds = new Set(details.filter((one) => one.IsDeleted).map(idOf));
  const addedDetails = details.filter(isNew);
  if (deletedIds.size + addedDetails.length === 0) return false;
  if (storedNow.some((one) => deletedIds.has(idOf(one)))) return false;
  const untouchedEntries = storedBefore.filter((one) => !sentIds.has(idOf(one)));
  const keptDetails = details.filter((one) => !one.IsDeleted);
  const expectedCounts = countBy([...untouchedEntries, ...keptDetails], keyOf);
  const storedCounts = countBy(storedNow, keyOf);
  return addedDetails.map(keyOf).every((key) => (storedCounts[key] ?? 0) >= expectedCounts[key]!);
}

/**
 * Returns the stored entries, by the ids with which they were sent. Identical new entries are
 * assigned in order.
 */
export function storedEntriesById<
  Stored extends StoredEntry & Pick<TimeCardShift, 'ActualDateTimeIn'>,
>(
  details: readonly TimesheetDetail[],
  storedBefore: readonly StoredEntry[],
  storedNow: readonly Stored[],
): ReadonlyMap<number, Stored> {
  const sentIds = new Set(details.map(idOf));
  const changedEntries = storedNow.filter((one) => sentIds.has(idOf(one)));
  const storedById = new Map(changedEntries.map((one) => [idOf(one), one]));
  if (!haveArrived(details, storedBefore, storedNow)) return storedById;
  const formerIds = new Set(storedBefore.map(idOf));
  const isFormer = (one: Stored) => formerIds.has(idOf(one));
  // Of identical entries, the new ones come first.
  const identicalEntries = groupBy(sortBy(storedNow, [isFormer, 'ActualDateTimeIn']), keyOf);
  for (const one of sortBy(details.filter(isNew), ['ActualDateTimeIn']))
    storedById.set(idOf(one), identicalEntries[keyOf(one)]!.shift()!);
  return storedById;
}

/** Returns the entries that differ from the stored ones. */
export function detailsNotStored(
  details: readonly TimesheetDetail[],
  storedNow: readonly StoredEntry[],
): readonly TimesheetDetail[] {
  const storedKeys = new Map(storedNow.map((one) => [idOf(one), keyOf(one)]));
  return details.filter((one) => storedKeys.get(idOf(one)) !== keyOf(one));
}

/**
 * Returns the days to which the timesheet adds hours, and to which a colleague has added hours
 * since it was opened.
 */
export function daysFilledMeanwhile(
  details: readonly TimesheetDetail[],
  storedBefore: readonly StoredEntry[],
  storedNow: readonly StoredEntry[],
): readonly Day[] {
  const secondsOn = (day: Day, entries: readonly StoredEntry[]) => {
    const entriesOfDay = entries.filter((one) => dayIn(one.ApplyToDate) === day);
    return sumBy(entriesOfDay, (one) => one.TimeDurationSeconds);
  };
  const days = uniq(details.filter(isNew).map((one) => dayIn(one.ApplyToDate)));
  return days.filter((day) => secondsOn(day, storedNow) > secondsOn(day, storedBefore));
}

/**
 * Returns the days on which entries were changed or deleted elsewhere, if this timesheet changes or
 * deletes them as well.
 */
export function daysChangedMeanwhile(
  details: readonly TimesheetDetail[],
  storedBefore: readonly TimeCardShift[],
  storedNow: readonly TimeCardShift[],
): readonly Day[] {
  const detailsById = new Map(details.map((one) => [idOf(one), one]));
  const storedById = new Map(storedNow.map((one) => [idOf(one), one]));
  const contentOf = (one: TimeCardShift) => [
    keyOf(one),
    one.ActualDateTimeIn,
    one.ActualDateTimeOut,
    workDetailsOfBooking(one),
  ];
  const changedEntries = storedBefore.filter((entry) => {
    const detail = detailsById.get(idOf(entry));
    if (!detail) return false;
    const storedEntry = storedById.get(idOf(entry));
    if (!storedEntry) return !detail.IsDeleted;
    return !isEqual(contentOf(storedEntry), contentOf(entry));
  });
  return uniq(changedEntries.map((one) => dayIn(one.ApplyToDate)));
}
