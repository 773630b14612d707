import { type Day, today } from '@vandrel/core/day';
import type { EmployeeStatus } from '@vandrel/time/records';

type Last = Partial<Pick<EmployeeStatus, 'TransactionDateTime' | 'TransactionUTCDateTime'>>;

/**
 * Today, where the company is: a browser elsewhere may be a day off. No record names the company's zone, but the last punch says
 * what its clock showed at that moment. Before the first one the browser's own day has to do.
 */
export function companyDay({ TransactionDateTime: shown, TransactionUTCDateTime: at }: Last = {}, now = Date.now()): Day {
  if (!shown || !at) return today();
  const ahead = Date.parse(`${shown.slice(0, 19)}Z`) - Date.parse(at);
  return new Date(now + ahead).toISOString().slice(0, 10);
}
