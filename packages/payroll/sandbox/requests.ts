import type { ServerMessage } from '@vandrel/framework/messages';
import { type Asked as AskedOf, refuse } from '@vandrel/sandbox/area';
import { accessOf } from '@vandrel/sandbox/services/client-access';
import type { Answer, PayeeRecord, PayPeriod, PayrollStanding } from '../src/records/records';
import { type Book, firstCheckId } from './book';
import { newCheck } from './checks';
import { message } from './messages';
import { seesPay, withoutPay } from './rights';
import type { Payee } from './sample';

declare module '@vandrel/sandbox/world' {
  interface Books {
    /** A company's payrolls. */
    payroll: Book;
  }
}

export type Asked = AskedOf<'payroll'>;

export const answer = <T>(data: T, messages: ServerMessage[] = []): Answer<T> => ({ data, messages, metaData: { httpStatus: 'OK' } });

/** For addresses that save, delete or submit something: only who has the client open may do that. */
export const change =
  (work: (asked: Asked) => unknown) =>
  (asked: Asked): unknown => {
    const refusal = accessOf(asked.world).refusalOf(asked.company, asked.session);
    return refusal ? refuse(423, [message(refusal, asked.language)]) : work(asked);
  };

/** Some name it in their path, others in their query. */
export const payPeriodOf = ({ book, parameters: { payPeriodId, payperiodId, payperiodid } }: Asked) =>
  book.payPeriod(payPeriodId ?? payperiodId ?? payperiodid ?? '');

/** For addresses that name a pay period. */
export const withPayPeriod = (work: (payPeriod: PayPeriod, asked: Asked) => unknown) => (asked: Asked) => {
  const payPeriod = payPeriodOf(asked);
  return payPeriod ? answer(work(payPeriod, asked)) : refuse(404);
};

export const isOpen = ({ payPeriodStatusType: { id } }: PayPeriod) => id === 'INITIAL' || id === 'ENTRY';

/** For those that change it, which nobody can once it has been submitted. */
export const withOpenPayPeriod = (work: (payPeriod: PayPeriod, asked: Asked) => Answer | Response) => (asked: Asked) => {
  const payPeriod = payPeriodOf(asked);
  if (!payPeriod) return refuse(404);
  return isOpen(payPeriod) ? work(payPeriod, asked) : refuse(409, [message({ id: 'STATUS164' }, asked.language)]);
};

/** The page of a long list that the query asks for. */
export function pageOf<T>({ parameters: { page = '0', size = '50' } }: Asked, items: readonly T[]): Answer<T[]> {
  const [number, length] = [Number(page), Number(size)];
  const totalPages = Math.ceil(items.length / length);
  const pagination = { number, totalPages, totalElements: items.length, last: number >= totalPages - 1 };
  return { ...answer(items.slice(number * length, (number + 1) * length)), metaData: { httpStatus: 'OK', pagination } };
}

/** Who is not in the payroll, is left out. */
export const payeesOf = ({ book }: Asked, payPeriod: PayPeriod, pks: readonly string[]): Payee[] =>
  pks.map((pk) => book.payeeOf(payPeriod, pk)).filter((payee) => payee !== undefined);

/** A payee as the user may see them, on request with the checks: kept ones, or one that is ready to be filled in. */
export function shownPayee(asked: Asked, payPeriod: PayPeriod, payee: Payee, withChecks = true): PayeeRecord {
  const { book } = asked;
  const { pk, workerPayType, worker, agencyInfo } = payee;
  const record: PayeeRecord = { pk, workerPayType, worker, agencyInfo, totals: book.totalsOf(payPeriod, [payee]) };
  if (withChecks) {
    const kept = book.checksOf(payPeriod, payee);
    const checks = kept.length > 0 ? kept : [newCheck(payee, firstCheckId(payPeriod, payee))];
    record.checks = checks.map((check) => ({ ...check, checkWithholdings: undefined }));
  }
  return seesPay(asked) ? record : withoutPay.payee(record);
}

export function shownStanding(asked: Asked, payPeriod: PayPeriod): PayrollStanding {
  const full = asked.book.standing(payPeriod);
  return seesPay(asked) ? full : withoutPay.standing(full);
}
