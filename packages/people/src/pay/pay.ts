/** Roughly how many hours somebody is paid for in each. */
const hours = { HOUR: 1, DAY: 8, WEEK: 40, MONTH: 173, YEAR: 2080 } as const;
export type PayPeriod = keyof typeof hours;

const hourlyOf = (amount: string, per: PayPeriod) => Number(amount) / hours[per];

/**
 * Hardly anybody earns so little or so much, or so many times what the job usually pays: a salary was entered by the hour, say, or its
 * point stands elsewhere.
 */
export function isDoubtfulPay(amount: string, per: PayPeriod, usual?: { amount: string; per: PayPeriod }): boolean {
  const hourly = hourlyOf(amount, per);
  const usually = usual ? hourlyOf(usual.amount, usual.per) : 0;
  // Who says nothing, or nought, says nothing of what is usual.
  const times = usually > 0 ? hourly / usually : 1;
  return hourly < 2 || hourly > 250 || times > 5 || times < 1 / 5;
}
