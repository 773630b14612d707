import { dayIn } from '@vandrel/time/clock';
import type { TimeCardShift } from '@vandrel/time/time-cards';
import type { TimesheetDetail } from '@vandrel/time/timesheets';
import { countBy } from 'es-toolkit';

type Stretch = Pick<TimeCardShift, 'ApplyToDate' | 'PayTypeID' | 'TimeDurationSeconds' | 'EmpNoteIn'>;

/** What tells one entry from another. The service rounds, but not by minutes. */
const keyOf = ({ ApplyToDate, PayTypeID, TimeDurationSeconds, EmpNoteIn }: Stretch) =>
  JSON.stringify([dayIn(ApplyToDate), PayTypeID, Math.round(TimeDurationSeconds / 60), EmpNoteIn]);

/** Whether entries whose answer was lost are there now. Those that only change what is stored can be sent again. */
export function haveArrived(details: readonly TimesheetDetail[], before: readonly Stretch[], now: readonly Stretch[]): boolean {
  const [were, are] = [countBy(before, keyOf), countBy(now, keyOf)];
  const added = Object.entries(
    countBy(
      details.filter((one) => one.TimeSlicePostID < 0),
      keyOf,
    ),
  );
  return added.length > 0 && added.every(([key, count]) => (are[key] ?? 0) >= (were[key] ?? 0) + count);
}
