import { isPlainObject, mapValues, omit } from 'es-toolkit';

/** What people earn, by all the names that the plan’s service has for it. */
const payFigures = [
  ...['salary', 'salaryTotal', 'socSecWages', 'socSecWagesTotal', 'annualSalary', 'annualCompensation'],
  ...['empWages', 'percentTotalWages', 'wagesAndExcess'],
] as const;

/** For whomever a company hides what its people earn. */
export function withoutPay<T>(value: T): T;
export function withoutPay(value: unknown): unknown {
  if (Array.isArray(value)) return value.map((one) => withoutPay(one));
  return isPlainObject(value) ? mapValues(omit(value, payFigures), (one) => withoutPay(one)) : value;
}
