import { envelopeStateOf } from '@vandrel/company/envelopes';
import { type EnrolmentChange, enrolmentSteps, type FiskonEnrolment } from '../shared/agency-records';

/** `active`: nothing is left to do, and the way is over. */
export type StepId = keyof typeof enrolmentSteps | 'active';

/** The steps that an agency needs. What the service leaves out is asked for. */
export const wayOf = ({ requiresAuthorization = true, requiresSignatory = true, needsAddress }: FiskonEnrolment): readonly StepId[] => [
  'decision',
  ...(requiresAuthorization ? (['authorization'] as const) : []),
  ...(requiresSignatory ? (['signatory'] as const) : []),
  ...(needsAddress ? (['forms'] as const) : []),
  ...(requiresSignatory ? (['documents'] as const) : []),
  'review',
];

/** With what somebody has just saved: the service may be slow to say so, or not say it at all. */
export function withSaved(enrolment: FiskonEnrolment | undefined, saved: EnrolmentChange): FiskonEnrolment {
  const known = { ...saved, ...enrolment };
  const { currentStep } = saved;
  if (!currentStep) return known;
  const isToBegin = known.status === 'NOT_STARTED' || known.status === 'DECLINED';
  return { ...known, currentStep, ...(isToBegin && { status: 'USER_ADMIN_ACTION_REQUIRED' }) };
}

export const isUndelivered = ({ envelopes = [] }: FiskonEnrolment): boolean =>
  envelopes.some((one) => envelopeStateOf(one) === 'undelivered');
export const isInReview = ({ status }: FiskonEnrolment): boolean => status === 'VANDREL_APPROVAL_NEEDED' || status === 'PAYROLL_NEEDED';

const isSigned = ({ envelopes = [] }: FiskonEnrolment) =>
  envelopes.length > 0 && envelopes.every((one) => envelopeStateOf(one) === 'signed');
/** What the documents say stays as it was signed. */
export const isSignedOrLater = (enrolment: FiskonEnrolment): boolean =>
  isSigned(enrolment) || isInReview(enrolment) || enrolment.status === 'ACTIVE';

/** How far somebody has come, on whatever device. */
function reached(enrolment: FiskonEnrolment): number {
  const { status = 'USER_ADMIN_ACTION_REQUIRED', currentStep } = enrolment;
  if (status !== 'USER_ADMIN_ACTION_REQUIRED') return 0;
  const way = wayOf(enrolment);
  if (isSigned(enrolment)) return way.length - 1;
  const at = way.findIndex((step) => step !== 'active' && enrolmentSteps[step] === currentStep);
  return Math.max(0, at);
}

/** Where the guide to an agency opens. */
function openingStep(enrolment: FiskonEnrolment): StepId {
  if (isUndelivered(enrolment)) return 'signatory';
  if (isInReview(enrolment)) return 'review';
  if (enrolment.status === 'ACTIVE') return 'active';
  const way = wayOf(enrolment);
  // As long as the service says that the company has something to do, it isn't the firm's turn.
  return way[Math.min(reached(enrolment), way.length - 2)]!;
}

/**
 * Where somebody stands whose address names a step, or who goes on to it. It leads back, never further than they have come; what is in
 * review isn't opened again. Whoever may only look may look at all that the company has to do.
 */
export function stepFor(enrolment: FiskonEnrolment, wished: StepId | undefined, canChange = true): StepId {
  const opening = openingStep(enrolment);
  const way = wayOf(enrolment);
  if (!wished || !way.includes(wished) || isInReview(enrolment) || enrolment.status === 'ACTIVE') return opening;
  const last = canChange ? Math.max(reached(enrolment), way.indexOf(opening)) : way.length - 2;
  return way.indexOf(wished) <= last ? wished : opening;
}
