import { typedFigure } from '@vandrel/framework/money';
import { withoutPercentSign } from '../../shared/amounts';

/** In percent of an employee's pay. */
export const maximumAllocPercent = 100;

export type PercentFault = 'nan' | 'precise';

export const percentIn = (text: string): number => Number(typedFigure(withoutPercentSign(text)));

/** Returns the error in a percentage that the user entered. */
export function faultOfPercent(
  text: string,
  minimumAllocPercent: number,
): PercentFault | undefined {
  const percent = percentIn(text);
  if (!(percent >= minimumAllocPercent && percent <= maximumAllocPercent)) return 'nan';
  return /\.\d{3}/.test(`${percent}`) ? 'precise' : undefined;
}
