import type { StepsPlace } from '@vandrel/framework/steps';
import type { LaunchContext } from '@vandrel/payroll/launch';
import type { ViewId } from './views';

export function stepsPlaceOf({ destination, payPeriod }: LaunchContext): StepsPlace<ViewId> {
  const id = payPeriod?.payPeriodId ?? payPeriod?.primaryId?.entityKey;
  if (destination === 'Payroll Center' || id === undefined)
    return { subjectId: undefined, step: undefined };
  return {
    subjectId: `${id}`,
    step: destination === 'Review Payroll' ? 'REVIEW_PAYROLL_VIEW' : undefined,
  };
}
