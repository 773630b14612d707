import { type Day, daysBetween } from '@vandrel/core/day';
import type { SandboxUserRequest } from '@vandrel/sandbox/area';
import type { Person, User } from '@vandrel/sandbox/world';
import { type PunchSource, type StatusCode, serviceStatusCodes } from '../src/codes/codes';
import type { Envelope, ListQuery, Op, WallClock } from '../src/records/records';
import type { TimeBook } from './book';
import { dayIn } from './wall-clock';

export type Localized = Readonly<Record<'en' | 'es', string>>;

/** A request with a valid token. */
export interface RequestContext {
  book: TimeBook;
  user: User;
  /** The employee whom the request is about: the user, or the employee whom staff support. */
  person: Person | undefined;
  source: PunchSource;
  language: 'en' | 'es';
  toJson: SandboxUserRequest['toJson'];
}

/** The functions that answer the operations. TypeScript reports missing or wrong responses. */
export type TimeHandlers<Operations extends { [Name in keyof Operations]: Op<unknown, unknown> }> =
  {
    [Name in keyof Operations]: (
      params: Operations[Name]['params'],
      context: RequestContext,
      query: ListQuery,
    ) => Operations[Name]['answer'];
  };

export const successEnvelope: Envelope = { Success: true, StatusCode: serviceStatusCodes.SUCCESS };

export class Refusal {
  constructor(
    readonly StatusCode: StatusCode,
    readonly Value: string,
  ) {}
}
export function refuse(code: StatusCode, text = ''): never {
  throw new Refusal(code, text);
}

/** Refuses the request, and tells the user why. */
export function refuseBecause(
  { language }: Pick<RequestContext, 'language'>,
  reason: Localized,
): never {
  refuse(serviceStatusCodes.INVALID_REQUEST, reason[language]);
}

const longestRange = 366;
const tooLong = { en: 'Choose at most one year.', es: 'Elija los días de un año como máximo.' };
/** Returns the first and last day of a request. Refuses ranges that are too long. */
export function requestedRange(
  context: RequestContext,
  rangeStart: WallClock,
  rangeEnd: WallClock,
): [Day, Day] {
  const from = dayIn(rangeStart);
  const to = dayIn(rangeEnd);
  if (from > to || daysBetween(from, to) >= longestRange) refuseBecause(context, tooLong);
  return [from, to];
}

export const ownPersonOf = ({ person }: RequestContext): Person =>
  person ?? refuse(serviceStatusCodes.USER_NOT_FOUND);
