import { dates } from '@vandrel/framework/kit/dates';
import { translator } from '@vandrel/framework/locale';
import type { DeleteConfirmMessage } from '@vandrel/framework/messages';
import type { TimeSpan } from '@vandrel/schedule-grid/geometry';
import { dayIn, displayTimes } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import { compact } from 'es-toolkit';
import type { Key } from './texts/en';

const textOf = translator<Key>();

/** Returns text such as "Haas, Luca (107), Tue, Dec 29, 9:00 AM – 5:00 PM". */
export const shiftDescription = (
  whose: string | undefined,
  { start, end }: TimeSpan,
  preference: TimePreference,
): string =>
  compact([
    whose,
    dates.day(dayIn(start), 'shortWeekday'),
    displayTimes(start, end, preference),
  ]).join(', ');

/**
 * Adds the shift to the question's header. Shifts are close together in the schedule, so users can
 * notice here that they have clicked the wrong one.
 */
export const withShiftInHeader = (
  question: DeleteConfirmMessage,
  which: string,
): DeleteConfirmMessage =>
  Object.assign(question, { header: textOf('vandrel.app.time.admin.shift.deleteWhich', which) });
