import type { TaxAgency } from '../shared/agency-records';

/** The steps of the guide. All except the first and the last depend on the answers. */
export const stepIds = [
  'question',
  /** The company has a number, and the user knows it. */
  'enter',
  /** The company has a number, but the user has to find it first. */
  'lookUp',
  /** The company registers, and the agency gives the number at once. */
  'register',
  /** The company has registered, but the number hasn't arrived yet. */
  'pending',
  'apply',
  'applied',
  'middesk',
  'appliedByMiddesk',
  'done',
] as const;
export type StepId = (typeof stepIds)[number];

export interface Answers {
  /** `YES` also means that the company has applied for registration. */
  isRegistered?: 'YES' | 'NOT_YET';
  hasNumber?: 'YES' | 'UNKNOWN' | 'NOT_YET';
  /** Whether the company registers directly with the agency or with the help of Middesk. */
  by?: 'AGENCY' | 'MIDDESK';
}
export type Question = keyof Answers;

/** The answers that lead to each step. They restore the answers after a reload. */
export const answersByStep: Readonly<Record<StepId, Answers>> = {
  question: {},
  enter: { isRegistered: 'YES', hasNumber: 'YES' },
  lookUp: { isRegistered: 'YES', hasNumber: 'UNKNOWN' },
  register: { isRegistered: 'NOT_YET', by: 'AGENCY' },
  pending: { isRegistered: 'YES', hasNumber: 'NOT_YET', by: 'AGENCY' },
  apply: { isRegistered: 'NOT_YET', by: 'AGENCY' },
  applied: { isRegistered: 'NOT_YET', by: 'AGENCY' },
  middesk: { isRegistered: 'NOT_YET', by: 'MIDDESK' },
  appliedByMiddesk: { isRegistered: 'YES', hasNumber: 'NOT_YET', by: 'MIDDESK' },
  done: { isRegistered: 'YES', hasNumber: 'YES' },
};

export interface RegistrationOptions {
  isGivenAtOnce?: boolean;
  hasMiddesk: boolean;
}

export function questionsFor(
  { isRegistered, hasNumber }: Answers,
  { hasMiddesk }: RegistrationOptions,
): Question[] {
  const isWaiting = isRegistered === 'YES' && hasNumber === 'NOT_YET';
  return [
    'isRegistered',
    ...(isRegistered === 'YES' ? (['hasNumber'] as const) : []),
    ...(hasMiddesk && (isWaiting || isRegistered === 'NOT_YET') ? (['by'] as const) : []),
  ];
}

/**
 * Returns the steps for the answers. Without answers, it returns the steps for a company that has a
 * number.
 */
export function wayOf(answers: Answers, options: RegistrationOptions): readonly StepId[] {
  const { isRegistered, hasNumber } = answers;
  const byMiddesk = options.hasMiddesk && answers.by === 'MIDDESK';
  if (isRegistered === 'NOT_YET') {
    if (byMiddesk) return ['question', 'middesk', 'appliedByMiddesk'];
    return options.isGivenAtOnce
      ? ['question', 'register', 'done']
      : ['question', 'apply', 'applied'];
  }
  if (hasNumber === 'NOT_YET')
    return byMiddesk ? ['question', 'appliedByMiddesk'] : ['question', 'pending', 'done'];
  return ['question', hasNumber === 'UNKNOWN' ? 'lookUp' : 'enter', 'done'];
}

type NumberStatus = Pick<TaxAgency, 'taxpayerIdNumber' | 'appliedFor'>;

/** The type of application that must be saved before a step can open. */
export const applicationByStep: Readonly<
  Partial<Record<StepId, NonNullable<TaxAgency['appliedFor']>>>
> = {
  pending: 'PENDING_APPLICATION',
  applied: 'PENDING_APPLICATION',
  appliedByMiddesk: 'PENDING_MID_DESK',
};

/**
 * Returns the step to open. `wished` comes from the address, `leftStep` is the step at which the user
 * stopped last time.
 */
export function stepFor(
  { taxpayerIdNumber, appliedFor }: NumberStatus,
  wished: StepId | undefined,
  leftStep: StepId | undefined,
): StepId {
  if (taxpayerIdNumber) return 'done';
  const canOpen = (step: StepId) => {
    const neededApplication = applicationByStep[step];
    return step !== 'done' && (!neededApplication || neededApplication === appliedFor);
  };
  if (wished && canOpen(wished)) return wished;
  if (appliedFor) return appliedFor === 'PENDING_MID_DESK' ? 'appliedByMiddesk' : 'pending';
  return leftStep && canOpen(leftStep) ? leftStep : 'question';
}

export type PageId = 'agency' | 'guide';
/**
 * Returns the page to open. An agency without a number opens the guide, unless a PEO manages it.
 */
export const pageFor = (
  { taxpayerIdNumber, peoFriendlyStatus }: TaxAgency,
  wished: PageId | undefined,
): PageId => {
  if (isPeoManaged({ peoFriendlyStatus })) return 'agency';
  return taxpayerIdNumber ? (wished ?? 'agency') : 'guide';
};

export const isPeoManaged = ({
  peoFriendlyStatus,
}: Pick<TaxAgency, 'peoFriendlyStatus'>): boolean => peoFriendlyStatus === 'PEO_MANAGED';
