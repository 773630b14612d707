import type { FiskonEnrolment } from '../shared/agency-records';
import type { Key } from './texts/en';

export interface ProgressStep {
  text: Key;
  description: Key;
  state: 'complete' | 'active' | 'incomplete';
}

/**
 * Returns the progress of an enrollment after the company has done its part. It can then only run
 * its payroll.
 */
export function progressStepsOf({
  status,
  requiresAuthorization = true,
  requiresSignatory = true,
}: FiskonEnrolment): readonly ProgressStep[] {
  const names = [
    ...(requiresAuthorization ? (['authorized'] as const) : []),
    ...(requiresSignatory ? (['signed'] as const) : []),
    ...(['payroll', 'review', 'active'] as const),
  ];
  const activeIndex = names.indexOf(status === 'PAYROLL_NEEDED' ? 'payroll' : 'review');
  const stateAt = (index: number) => {
    if (index === activeIndex) return 'active';
    return index < activeIndex ? 'complete' : 'incomplete';
  };
  return names.map((name, index) => ({
    text: `taxes.payments.stage.${name}`,
    description: `taxes.payments.stage.${name}Text`,
    state: stateAt(index),
  }));
}
