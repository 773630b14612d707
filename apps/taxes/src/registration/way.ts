import type { TaxAgency } from '../shared/agency-records';

/** The steps of the guide. Each but the first and the last follows from the answers. */
export const stepIds = [
  'question',
  /** Somebody has the number at hand. */
  'enter',
  /** There is one, and nobody knows it. */
  'lookUp',
  /** The agency gives it at once. */
  'register',
  /** The agency is still to send it. */
  'pending',
  'apply',
  'applied',
  'middesk',
  'appliedByMiddesk',
  'done',
] as const;
export type StepId = (typeof stepIds)[number];

export interface Answers {
  /** Or has applied to be. */
  isRegistered?: 'YES' | 'NOT_YET';
  hasNumber?: 'YES' | 'UNKNOWN' | 'NOT_YET';
  /** How it has applied, or is going to. */
  by?: 'AGENCY' | 'MIDDESK';
}
export type Question = keyof Answers;

/** By which answers somebody comes to a step: after a reload nobody has given any. */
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

/** What there is to ask still depends on what has been said. */
export function questionsFor({ isRegistered, hasNumber }: Answers, { hasMiddesk }: RegistrationOptions): Question[] {
  const isWaiting = isRegistered === 'YES' && hasNumber === 'NOT_YET';
  return [
    'isRegistered',
    ...(isRegistered === 'YES' ? (['hasNumber'] as const) : []),
    ...(hasMiddesk && (isWaiting || isRegistered === 'NOT_YET') ? (['by'] as const) : []),
  ];
}

/** The steps that the answers lead through. While they are still to come, those of whoever has a number. */
export function wayOf(answers: Answers, choice: RegistrationOptions): readonly StepId[] {
  const { isRegistered, hasNumber } = answers;
  const byMiddesk = choice.hasMiddesk && answers.by === 'MIDDESK';
  if (isRegistered === 'NOT_YET') {
    if (byMiddesk) return ['question', 'middesk', 'appliedByMiddesk'];
    return choice.isGivenAtOnce ? ['question', 'register', 'done'] : ['question', 'apply', 'applied'];
  }
  if (hasNumber === 'NOT_YET') return byMiddesk ? ['question', 'appliedByMiddesk'] : ['question', 'pending', 'done'];
  return ['question', hasNumber === 'UNKNOWN' ? 'lookUp' : 'enter', 'done'];
}

type Known = Pick<TaxAgency, 'taxpayerIdNumber' | 'appliedFor'>;

/** What an agency must be known to have been asked for before somebody stands there. */
export const applicationByStep: Readonly<Partial<Record<StepId, NonNullable<TaxAgency['appliedFor']>>>> = {
  pending: 'PENDING_APPLICATION',
  applied: 'PENDING_APPLICATION',
  appliedByMiddesk: 'PENDING_MID_DESK',
};

/** Where somebody stands who comes with this address, or without one. `left`: where they were last. */
export function stepFor({ taxpayerIdNumber, appliedFor }: Known, wished: StepId | undefined, left: StepId | undefined): StepId {
  if (taxpayerIdNumber) return 'done';
  const isOpen = (step: StepId | undefined) => step && step !== 'done' && [undefined, appliedFor].includes(applicationByStep[step]);
  if (isOpen(wished)) return wished!;
  if (appliedFor) return appliedFor === 'PENDING_MID_DESK' ? 'appliedByMiddesk' : 'pending';
  return isOpen(left) ? left! : 'question';
}

export type PageId = 'agency' | 'guide';
/** An agency without a number is one to register with, unless somebody else sees to it. */
export const pageFor = ({ taxpayerIdNumber, peoFriendlyStatus }: TaxAgency, wished: PageId | undefined): PageId => {
  if (isPeoManaged({ peoFriendlyStatus })) return 'agency';
  return taxpayerIdNumber ? (wished ?? 'agency') : 'guide';
};

export const isPeoManaged = ({ peoFriendlyStatus }: Pick<TaxAgency, 'peoFriendlyStatus'>): boolean => peoFriendlyStatus === 'PEO_MANAGED';
