import { typedFigure } from '@vandrel/framework/money';
import { type DurationFormat, signedDurationIn } from '@vandrel/time/clock';
import { importedHoursLimits } from '@vandrel/time/many-people';

/** Of one adjustment, either way, for one person or for many. */
export const mostHours = 999.99;

/** "7.5" or "7:30". `NaN` for what can’t be taken, such as "7.30" where hours are written as "7:30". */
function hoursIn(typed: string, written: RegExp, preference?: DurationFormat): number {
  const hours = (signedDurationIn(typed, preference) ?? Number.NaN) / 3600;
  if (typed.includes(':') || Number.isNaN(hours)) return hours;
  const figure = typedFigure(typed) ?? '';
  return written.test(figure) ? Number(figure) : Number.NaN;
}
/** Below 0 for what goes. */
export const adjustedHours = (typed: string, preference?: DurationFormat): number => hoursIn(typed, /^-?\d+(\.\d{1,2})?$/, preference);

/** What speaks against the hours of an adjustment. To set a balance to nothing is one, to change it by nothing is none. */
export function adjustFault(
  typed: string,
  isAnchor: boolean,
  preference?: DurationFormat,
): 'missing' | 'balance' | 'format' | 'range' | undefined {
  if (typed.trim() === '') return isAnchor ? 'balance' : 'missing';
  const hours = adjustedHours(typed, preference);
  if (Number.isNaN(hours)) return 'format';
  if (Math.abs(hours) > mostHours) return 'range';
  return hours === 0 && !isAnchor ? 'missing' : undefined;
}

/** Hours that somebody is given: none for an empty field, nothing for what can’t be taken. */
export function accruedHours(typed = '', preference?: DurationFormat): number | undefined {
  if (typed.trim() === '') return 0;
  const hours = hoursIn(typed, /^\d*(\.\d{1,2})?$/, preference);
  return hours >= importedHoursLimits.least && hours <= importedHoursLimits.most ? hours : undefined;
}
