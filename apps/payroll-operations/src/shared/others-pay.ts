import { rightsOf, useRights } from '@vandrel/framework/rights';
import { isPlainObject, mapValues } from 'es-toolkit';

/** What others are paid. */
export const codes = { pay: 'V1_PAYRATE_SALARY_AMOUNTS' } as const;

const ofTotals = {
  pay: ['V1_PAYRATE_SALARY_AMOUNTS', 'V1_PAYROLL_OVERRIDES', 'V1_EARNING_DEDUCTIONS_CALC'],
  totals: 'V1_COMPANY_CALCULATED_AMOUNTS_TOTALS',
  version: 'V1_PAYROLL',
} as const;
/** Whether the user may see what a payroll comes to. The older rights have none of its own for that. */
export function useAreTotalsShown(): boolean {
  const { pay, totals, version } = useRights(ofTotals);
  return !pay.isMasked && (!version.enabled || (totals.isEnabled && !totals.isMasked));
}

const amounts = ['netPayAmount', 'grossAmount', 'taxAmount', 'deductionAmount', 'amount', 'yearToDate'];

function withoutPay(value: unknown): any {
  if (Array.isArray(value)) return value.map(withoutPay);
  if (!isPlainObject(value)) return value;
  return mapValues(value, (one, name) => (amounts.includes(String(name)) ? null : withoutPay(one)));
}

/** Others' checks for somebody who runs the payroll: without any amount where pay is hidden from them, whatever the service sends. */
export async function asSeen<T extends object>(caid: string, checks: T): Promise<T> {
  const { pay } = await rightsOf(caid, codes);
  return pay.isMasked ? withoutPay(checks) : checks;
}
