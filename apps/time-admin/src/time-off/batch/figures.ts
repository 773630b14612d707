import { typedFigure } from '@vandrel/framework/money';
import { type DurationFormat, signedSecondsIn } from '@vandrel/time/clock';
import { importedHoursLimits } from '@vandrel/time/many-people';

/** The most hours that one adjustment can add or subtract. */
export const maxAdjustedHours = 999.99;

/**
 * Reads hours such as "7.5" or "7:30". Returns `NaN` for text that isn't valid, such as "7.30" if
 * the company writes hours as "7:30".
 */
function hoursIn(typed: string, decimalFormat: RegExp, preference?: DurationFormat): number {
  const hours = (signedSecondsIn(typed, preference) ?? Number.NaN) / 3600;
  if (typed.includes(':') || Number.isNaN(hours)) return hours;
  const figure = typedFigure(typed) ?? '';
  return decimalFormat.test(figure) ? Number(figure) : Number.NaN;
}
/** Reads the hours of an adjustment. They are negative if they are subtracted. */
export const adjustedHours = (typed: string, preference?: DurationFormat): number =>
  hoursIn(typed, /^-?\d+(\.\d{1,2})?$/, preference);

/**
 * Returns what is wrong with the hours of an adjustment. 0 is valid as a new balance, but not as a
 * change.
 */
export function adjustFault(
  typed: string,
  { isAnchor, preference }: { isAnchor: boolean; preference?: DurationFormat },
): 'missing' | 'balance' | 'format' | 'range' | undefined {
  if (typed.trim() === '') return isAnchor ? 'balance' : 'missing';
  const hours = adjustedHours(typed, preference);
  if (Number.isNaN(hours)) return 'format';
  if (Math.abs(hours) > maxAdjustedHours) return 'range';
  return hours === 0 && !isAnchor ? 'missing' : undefined;
}

/**
 * Reads the hours that an employee gets. Returns 0 for an empty field, and `undefined` for text
 * that isn't valid.
 */
export function accruedHours(typed = '', preference?: DurationFormat): number | undefined {
  if (typed.trim() === '') return 0;
  const hours = hoursIn(typed, /^\d*(\.\d{1,2})?$/, preference);
  const { least, most } = importedHoursLimits;
  return hours >= least && hours <= most ? hours : undefined;
}
