import type { StepsPlace } from '@vandrel/framework/steps';
import type { LaunchContext } from '@vandrel/payroll/launch';
import type { ViewId } from './views';

export function placeOf({ destination, payPeriod }: LaunchContext): StepsPlace<ViewId> {
  const id = payPeriod?.payPeriodId ?? payPeriod?.primaryId?.entityKey;
  if (destination === 'Payroll Center' || id === undefined) return { of: undefined, step: undefined };
  return { of: `${id}`, step: destination === 'Review Payroll' ? 'REVIEW_PAYROLL_VIEW' : undefined };
}
