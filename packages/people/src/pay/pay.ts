/** Roughly how many hours somebody is paid for in each. */
const hours = { HOUR: 1, DAY: 8, WEEK: 40, MONTH: 173, YEAR: 2080 } as const;
export type PayPeriod = keyof typeof hours;

/** Hardly anybody earns so little or so much: a salary was entered by the hour, say, or its point stands elsewhere. */
export function isDoubtfulPay(amount: string, per: PayPeriod): boolean {
  const hourly = Number(amount) / hours[per];
  return hourly < 2 || hourly > 250;
}
