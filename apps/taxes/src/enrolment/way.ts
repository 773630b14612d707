import { envelopeStateOf } from '@vandrel/company/envelopes';
import {
  type EnrolmentChange,
  enrolmentSteps,
  type FiskonEnrolment,
} from '../shared/agency-records';

/** `active` is shown after all steps are done. */
export type StepId = keyof typeof enrolmentSteps | 'active';

/**
 * Returns the steps that an agency needs. If the service doesn't say whether a step is needed, it
 * is included.
 */
export const wayOf = ({
  requiresAuthorization = true,
  requiresSignatory = true,
  needsAddress,
}: FiskonEnrolment): readonly StepId[] => [
  'decision',
  ...(requiresAuthorization ? (['authorization'] as const) : []),
  ...(requiresSignatory ? (['signatory'] as const) : []),
  ...(needsAddress ? (['forms'] as const) : []),
  ...(requiresSignatory ? (['documents'] as const) : []),
  'review',
];

/** Adds the changes that were just saved, because the service may return them late or never. */
export function withSaved(
  enrolment: FiskonEnrolment | undefined,
  savedChanges: EnrolmentChange,
): FiskonEnrolment {
  const merged = { ...savedChanges, ...enrolment };
  const { currentStep } = savedChanges;
  if (!currentStep) return merged;
  const isOutdated = merged.status === 'NOT_STARTED' || merged.status === 'DECLINED';
  const status = isOutdated ? 'USER_ADMIN_ACTION_REQUIRED' : merged.status;
  return { ...merged, currentStep, status };
}

export const isUndelivered = ({ envelopes = [] }: FiskonEnrolment): boolean =>
  envelopes.some((one) => envelopeStateOf(one) === 'undelivered');
export const isInReview = ({ status }: FiskonEnrolment): boolean =>
  status === 'VANDREL_APPROVAL_NEEDED' || status === 'PAYROLL_NEEDED';

const isSigned = ({ envelopes = [] }: FiskonEnrolment) =>
  envelopes.length > 0 && envelopes.every((one) => envelopeStateOf(one) === 'signed');
/** True if the documents are signed, so that their data can't change any more. */
export const isSignedOrLater = (enrolment: FiskonEnrolment): boolean =>
  isSigned(enrolment) || isInReview(enrolment) || enrolment.status === 'ACTIVE';

/** Returns the index of the last step that was reached, on any device. */
function reachedIndexOf(enrolment: FiskonEnrolment): number {
  const { status = 'USER_ADMIN_ACTION_REQUIRED', currentStep } = enrolment;
  if (status !== 'USER_ADMIN_ACTION_REQUIRED') return 0;
  const way = wayOf(enrolment);
  if (isSigned(enrolment)) return way.length - 1;
  const index = way.findIndex((step) => step !== 'active' && enrolmentSteps[step] === currentStep);
  return Math.max(0, index);
}

function openingStep(enrolment: FiskonEnrolment): StepId {
  if (isUndelivered(enrolment)) return 'signatory';
  if (isInReview(enrolment)) return 'review';
  if (enrolment.status === 'ACTIVE') return 'active';
  const way = wayOf(enrolment);
  // While the company still has something to do, the review step can't open.
  return way[Math.min(reachedIndexOf(enrolment), way.length - 2)]!;
}

/**
 * Returns the step to open for a requested one. Users can go back, but not beyond the step that
 * they have reached. Enrollments in review open only the review. Users who may not change anything
 * can see all steps of the company.
 */
export function stepFor(
  enrolment: FiskonEnrolment,
  wished: StepId | undefined,
  canChange = true,
): StepId {
  const opening = openingStep(enrolment);
  const way = wayOf(enrolment);
  const canGoBack = !isInReview(enrolment) && enrolment.status !== 'ACTIVE';
  if (!wished || !way.includes(wished) || !canGoBack) return opening;
  const lastReached = Math.max(reachedIndexOf(enrolment), way.indexOf(opening));
  const lastAllowed = canChange ? lastReached : way.length - 2;
  return way.indexOf(wished) <= lastAllowed ? wished : opening;
}
