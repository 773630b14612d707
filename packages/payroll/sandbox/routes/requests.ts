import { yearOf } from '@vandrel/core/day';
import type { ServerMessage } from '@vandrel/framework/messages';
import {
  type SandboxRequest as AskedOf,
  refuse,
  type SandboxUserRequest,
} from '@vandrel/sandbox/area';
import { forClientChanges as changeOfClient } from '@vandrel/sandbox/refusals';
import { partition } from 'es-toolkit';
import type {
  Answer,
  CheckRecord,
  PayeeRecord,
  PayPeriodWithTotalsAnswer,
} from '../../src/records/records';
import type { PayrollBook } from '../book';
import { isVoid } from '../calculate';
import { firstCheckId, offeredCheckId } from '../checks';
import type { Payee } from '../companies/payees';
import type { KeptPayPeriod } from '../pay-periods';
import { describedIn } from '../pay-periods';
import { redactorsFor } from '../rights';

declare module '@vandrel/sandbox/world' {
  interface Books {
    payroll: PayrollBook;
  }
}

export type AreaRequest = AskedOf<'payroll'>;

export const answer = <T>(data: T, messages: ServerMessage[] = []): Answer<T> => ({
  data,
  messages,
  metaData: { httpStatus: 'OK' },
});

/** Returns a response in the format of the services outside payroll. */
export const contentAnswer = <T>(content: T, messages: ServerMessage[] = []) => ({
  content,
  messages,
});

/**
 * Returns the `caid` of the company that a request is about. Most requests name it by its account
 * number.
 */
export function requestedCaid({
  world,
  user,
  parameters,
  body,
}: SandboxUserRequest): string | undefined {
  const {
    cltacctnbrs,
    clientId,
    caid = body?.ssoCaid,
    userguid = `QELSSO:${user.guid}`,
  } = parameters;
  // Requests in another user's name are refused.
  if (userguid !== `QELSSO:${user.guid}`) return undefined;
  const number = cltacctnbrs?.replace(/^ca:/i, '') ?? clientId;
  if (number === undefined) return caid;
  const isNumber = /^\d{4} \d{4}$/.test(number);
  return isNumber
    ? world.company(number, 'displayId')?.caid
    : refuse(400, { reason: `“${number}” is no account number, such as 0071 4482.` });
}

/** For requests that save, delete or submit something. */
export const change = changeOfClient<AreaRequest>;

/** Returns the pay period of a request. It is in the path or in the query. */
export const payPeriodOf = ({
  book,
  parameters: { payPeriodId, payperiodId, payperiodid, payperiodpk },
}: AreaRequest) => book.payPeriod(payPeriodId ?? payperiodId ?? payperiodid ?? payperiodpk ?? '');

/** For requests with a pay period. Answers 404 if it doesn't exist. */
export const withPayPeriod =
  (work: (payPeriod: KeptPayPeriod, asked: AreaRequest) => unknown) => (asked: AreaRequest) => {
    const payPeriod = payPeriodOf(asked);
    return payPeriod ? answer(work(payPeriod, asked)) : refuse(404);
  };

/** For requests that change a pay period, and create the whole response themselves. */
export const changingPayPeriod =
  (work: (payPeriod: KeptPayPeriod, asked: AreaRequest) => Answer | Promise<Answer>) =>
  (asked: AreaRequest) =>
    work(payPeriodOf(asked) ?? refuse(404), asked);

export function pageOf<T>(
  { parameters: { page = '0', size = '50' } }: Pick<AreaRequest, 'parameters'>,
  items: readonly T[],
): Answer<T[]> {
  const number = Number(page);
  const length = Number(size);
  const totalPages = Math.ceil(items.length / length);
  const pagination = {
    number,
    totalPages,
    totalElements: items.length,
    last: number >= totalPages - 1,
  };
  return {
    ...answer(items.slice(number * length, (number + 1) * length)),
    metaData: { httpStatus: 'OK', pagination },
  };
}

/** Returns the payees with these keys. Skips those who aren't in the payroll. */
export const payeesOf = (
  { book }: AreaRequest,
  payPeriod: KeptPayPeriod,
  pks: readonly string[],
): Payee[] => pks.map((pk) => book.payeeOf(payPeriod, pk)).filter((payee) => payee !== undefined);

/** Returns a payee with the data that the user may see, without their checks. */
export const shownPayee = (
  asked: AreaRequest,
  payPeriod: KeptPayPeriod,
  payee: Payee,
): PayeeRecord => redactorsFor(asked).payee(payeeRecord(asked, payPeriod, payee));

/**
 * Returns a payee with their checks. If they have no check for their wages yet, they get a new one
 * to fill in.
 */
export const shownPayeeWithChecks = (
  asked: AreaRequest,
  payPeriod: KeptPayPeriod,
  payee: Payee,
): PayeeRecord =>
  redactorsFor(asked).payee({
    ...payeeRecord(asked, payPeriod, payee),
    checks: checksToEdit(asked, payPeriod, payee),
  });

function payeeRecord({ book }: AreaRequest, payPeriod: KeptPayPeriod, payee: Payee): PayeeRecord {
  const { pk, workerPayType, agencyInfo } = payee;
  // Raises start on January 1. If that is the first day, the new rate applies to the whole pay
  // period.
  const isSplit = yearOf(payPeriod.startDate.day) !== yearOf(payPeriod.endDate.day);
  const worker = payee.worker && {
    ...payee.worker,
    defaultSplitPayRate: isSplit ? payee.worker.defaultSplitPayRate : undefined,
  };
  const checks = book.ownChecksOf(payPeriod, payee);
  return {
    pk,
    workerPayType,
    worker,
    agencyInfo,
    totals: book.totalsOf(payPeriod, [payee]),
    isTimeCardChanged: book.timeCards.isChanged(payPeriod, payee, checks),
    hasOnlyExtraPay: book.hasOnlyExtraPay(payPeriod, payee),
  };
}

function checksToEdit(
  { book }: AreaRequest,
  payPeriod: KeptPayPeriod,
  payee: Payee,
): CheckRecord[] {
  const [voidingChecks, ownChecks] = partition(book.checksOf(payPeriod, payee), isVoid);
  const firstId = firstCheckId(payPeriod, payee);
  const hasFirstCheck = ownChecks.some(({ id }) => id.correlationId?.startsWith(firstId));
  // If a payee only has an added check, such as a bonus, they still need one for their wages.
  const needsCheck =
    ownChecks.length === 0 || (book.hasOnlyExtraPay(payPeriod, payee) && !hasFirstCheck);
  const newChecks = needsCheck
    ? [book.newCheck(payPeriod, payee, offeredCheckId(payPeriod, payee))]
    : [];
  return [...newChecks, ...ownChecks, ...voidingChecks].map((check) => ({
    ...check,
    checkWithholdings: undefined,
  }));
}

export const visiblePayPeriodWithTotals = (
  asked: AreaRequest,
  payPeriod: KeptPayPeriod,
): PayPeriodWithTotalsAnswer => ({
  ...redactorsFor(asked).payPeriodWithTotals(asked.book.payPeriodWithTotalsOf(payPeriod)),
  payPeriod: describedIn(asked.language, payPeriod),
});
