import { type Day, daysBetween } from '@vandrel/core/day';
import type { SandboxUserRequest } from '@vandrel/sandbox/area';
import type { Person, User } from '@vandrel/sandbox/world';
import { type PunchSource, type StatusCode, statusCodes } from '../src/codes/codes';
import type { Envelope, ListQuery, Op, WallClock } from '../src/records/records';
import type { TimeBook } from './book';
import { dayIn } from './wall-clock';

export type Localized = Readonly<Record<'en' | 'es', string>>;

/** Behind a token. */
export interface RequestContext {
  book: TimeBook;
  /** Who has signed in. */
  user: User;
  /** Whose time it is: of the user, or of the employee whom staff support. */
  person: Person | undefined;
  source: PunchSource;
  language: 'en' | 'es';
  toJson: SandboxUserRequest['toJson'];
}

/** A missing or misshapen answer does not compile. */
export type TimeHandlers<Operations extends { [Name in keyof Operations]: Op<unknown, unknown> }> = {
  [Name in keyof Operations]: (params: Operations[Name]['params'], who: RequestContext, query: ListQuery) => Operations[Name]['answer'];
};

export const successEnvelope: Envelope = { Success: true, StatusCode: statusCodes.SUCCESS };

export class Refusal {
  constructor(
    readonly StatusCode: StatusCode,
    readonly Value: string,
  ) {}
}
/** The service says no, and nothing has changed. */
export function refuse(code: StatusCode, text = ''): never {
  throw new Refusal(code, text);
}

/** What somebody wants cannot be had, and they are told why. */
export const decline = ({ language }: Pick<RequestContext, 'language'>, why: Localized): never =>
  refuse(statusCodes.INVALID_REQUEST, why[language]);

const longestRange = 366;
const tooLong = { en: 'Choose at most one year.', es: 'Elija los días de un año como máximo.' };
/** The first and the last day that somebody asks about. */
export function rangeAsked(who: RequestContext, first: WallClock, last: WallClock): [Day, Day] {
  const from = dayIn(first);
  const to = dayIn(last);
  if (from > to || daysBetween(from, to) >= longestRange) decline(who, tooLong);
  return [from, to];
}

export const ownPersonOf = ({ person }: RequestContext): Person => person ?? refuse(statusCodes.USER_NOT_FOUND);
