/** At most, in percent of somebody’s pay. */
export const maximumAllocPercent = 100;

export type PercentFault = 'nan' | 'precise';

/** What is wrong with a percentage as it was typed. */
export function faultOfPercent(text: string, minimumAllocPercent: number): PercentFault | undefined {
  const percent = text.trim() === '' ? Number.NaN : Number(text);
  if (!(percent >= minimumAllocPercent && percent <= maximumAllocPercent)) return 'nan';
  return /\.\d{3}/.test(`${percent}`) ? 'precise' : undefined;
}
