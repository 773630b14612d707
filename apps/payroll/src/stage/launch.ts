import type { StepsPlace } from '@vandrel/framework/steps';
import type { ViewId } from './views';

export const applicationId = 'PAYROLL_HTML';

/** The context with which other applications open this one. Without a pay period the payroll center shows. */
export interface LaunchContext {
  destination?: string;
  /** The dashboard hands over a record of its own, which has `payPeriodId`. */
  payPeriod?: { payPeriodId?: string | number; primaryId?: { entityKey: string } };
  source?: string;
}

export function placeOf({ destination, payPeriod }: LaunchContext): StepsPlace<ViewId> {
  const id = payPeriod?.payPeriodId ?? payPeriod?.primaryId?.entityKey;
  if (destination === 'Payroll Center' || id === undefined) return { of: undefined, step: undefined };
  return { of: `${id}`, step: destination === 'Review Payroll' ? 'REVIEW_PAYROLL_VIEW' : undefined };
}
