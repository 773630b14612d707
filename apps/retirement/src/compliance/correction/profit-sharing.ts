import { typedFigure } from '@vandrel/framework/money';
import { withoutPercentSign } from '../../shared/amounts';

/** At most, in percent of somebody’s pay. */
export const maximumAllocPercent = 100;

export type PercentFault = 'nan' | 'precise';

export const percentIn = (text: string): number => Number(typedFigure(withoutPercentSign(text)));

/** What is wrong with a percentage as it was typed. */
export function faultOfPercent(text: string, minimumAllocPercent: number): PercentFault | undefined {
  const percent = percentIn(text);
  if (!(percent >= minimumAllocPercent && percent <= maximumAllocPercent)) return 'nan';
  return /\.\d{3}/.test(`${percent}`) ? 'precise' : undefined;
}
