import { dates } from '@vandrel/framework/kit/dates';
import { textBy } from '@vandrel/framework/locale';
import type { DeleteConfirmMessage } from '@vandrel/framework/messages';
import type { Span } from '@vandrel/schedule-grid/geometry';
import { dayIn, displayTimes } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import { compact } from 'es-toolkit';
import type { Key } from './texts/en';

const textOf = textBy<Key>();

/** "Haas, Luca (107), Tue, Dec 29, 9:00 AM – 5:00 PM" */
export const whichShift = (whose: string | undefined, { start, end }: Span, preference: TimePreference): string =>
  compact([whose, dates.day(dayIn(start), 'shortWeekday'), displayTimes(start, end, preference)]).join(', ');

/** In a schedule much lies close together: whoever has met the wrong one reads it here. */
export const askingAbout = (question: DeleteConfirmMessage, which: string): DeleteConfirmMessage =>
  Object.assign(question, { header: textOf('vandrel.app.time.admin.shift.deleteWhich', which) });
