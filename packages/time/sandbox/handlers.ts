import type { Person, User } from '@vandrel/sandbox/world';
import { type PunchSource, type StatusCode, statusCodes } from '../src/codes/codes';
import type { ListQuery, Op } from '../src/records/records';
import type { TimeBook } from './book';

/** Behind a token. */
export interface Who {
  book: TimeBook;
  /** Who has signed in. */
  user: User;
  /** Whose time it is: of the user, or of the employee whom staff support. */
  person: Person | undefined;
  source: PunchSource;
  language: 'en' | 'es';
}

/** A missing or misshapen answer does not compile. */
export type TimeHandlers<Operations extends { [Name in keyof Operations]: Op<unknown, unknown> }> = {
  [Name in keyof Operations]: (params: Operations[Name]['params'], who: Who, query: ListQuery) => Operations[Name]['answer'];
};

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

export const own = ({ person }: Who): Person => person ?? refuse(statusCodes.USER_NOT_FOUND);
