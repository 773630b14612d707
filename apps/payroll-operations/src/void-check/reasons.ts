import type { OneOf } from '@vandrel/core/one-of';

/** The service's codes for why a check is voided. Each has a text, `void.reason.<code>`. */
export const voidReasonCodes = {
  client: ['LOST', 'WRONG_AMOUNT', 'WRONG_DATE', 'NOT_DUE', 'OTHER'],
  internal: ['CLIENT_REQUEST', 'RETURNED', 'WRONG_AMOUNT', 'NOT_DUE', 'FIRM_ERROR', 'OTHER'],
} as const;

/** More precise reasons, by the code of the reason. */
export const subReasons = {
  LOST: ['NEVER_ARRIVED', 'STOLEN', 'DAMAGED'],
  WRONG_AMOUNT: ['HOURS', 'RATE', 'TAXES', 'DEDUCTIONS'],
  NOT_DUE: ['PAID_TWICE', 'HAS_LEFT', 'WRONG_PAYEE'],
  RETURNED: ['ACCOUNT_CLOSED', 'WRONG_ACCOUNT'],
} as const;

export type ReasonCode = (typeof voidReasonCodes)['client' | 'internal'][number];
export type SubReasonCode = OneOf<typeof subReasons>[number];

export const subReasonsOf = (code: string): readonly SubReasonCode[] =>
  Object.hasOwn(subReasons, code) ? subReasons[code as keyof typeof subReasons] : [];
