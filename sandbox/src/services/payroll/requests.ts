import type { Answer, PayeeRecord, PayPeriod, PayrollStanding } from '@vandrel/app-payroll/remote';
import type { ServerMessage } from '@vandrel/framework/messages';
import { type Context, Hono } from 'hono';
import type { Variables } from '../../sandbox';
import type { Company } from '../../world';
import { type Book, bookOf, firstCheckId } from './book';
import { newCheck } from './checks';
import { message } from './messages';
import { mayRunPayrollOf, seesPay, withoutPay } from './rights';
import type { Payee } from './sample';

/** What every request is about, once it is clear that its user may ask. */
interface PayrollVariables extends Variables {
  company: Company;
  book: Book;
  seesPay: boolean;
  language: string | undefined;
}
export type Asked = Context<{ Variables: PayrollVariables }>;
export type PayrollService = Hono<{ Variables: PayrollVariables }>;

export const answer = <T>(data: T, messages: ServerMessage[] = []): Answer<T> => ({ data, messages, metaData: { httpStatus: 'OK' } });
export const refuse = (context: Asked, status: 403 | 404 | 409, messages: ServerMessage[] = []) =>
  context.json({ data: null, messages, metaData: { httpStatus: `${status}` } }, status);

/** Opens the book of the company that the address names, to those who run its payroll. */
export function payrollService(): PayrollService {
  const service: PayrollService = new Hono<{ Variables: PayrollVariables }>();
  service.use(async (context, next) => {
    const { world, session } = context.var;
    const { cltacctnbrs, clientId = cltacctnbrs?.replace(/^ca:/i, ''), userguid } = context.req.query();
    const company = world.companies.find((one) => one.displayId === clientId);
    if (!company || !mayRunPayrollOf(session.user, company.caid)) return refuse(context, 403);
    // Nobody asks in another's name.
    if (userguid !== undefined && userguid !== `QELSSO:${session.user.guid}`) return refuse(context, 403);
    context.set('company', company);
    context.set('book', bookOf(world, company));
    context.set('seesPay', seesPay(session.user, company.caid));
    context.set('language', context.req.header('accept-language'));
    return next();
  });
  return service;
}

/** Some name it in their path, others in their query. */
export const payPeriodOf = ({ req, var: { book } }: Asked) => {
  const { payperiodid, payperiodId, payPeriodId } = req.query();
  return book.payPeriod(req.param('payPeriodId') ?? payperiodid ?? payperiodId ?? payPeriodId ?? '');
};

/** For addresses that name a pay period. */
export const withPayPeriod = (work: (payPeriod: PayPeriod, context: Asked) => unknown) => async (context: Asked) => {
  const payPeriod = payPeriodOf(context);
  return payPeriod ? context.json(answer(await work(payPeriod, context))) : refuse(context, 404);
};

export const isOpen = ({ payPeriodStatusType: { id } }: PayPeriod) => id === 'INITIAL' || id === 'ENTRY';

/** For those that change it, which nobody can once it has been submitted. */
export const withOpenPayPeriod = (work: (payPeriod: PayPeriod, context: Asked) => Promise<Answer>) => async (context: Asked) => {
  const payPeriod = payPeriodOf(context);
  if (!payPeriod) return refuse(context, 404);
  if (!isOpen(payPeriod)) return refuse(context, 409, [message({ id: 'STATUS164' }, context.var.language)]);
  return context.json(await work(payPeriod, context));
};

/** The page of a long list that the query asks for. */
export function pageOf<T>(context: Asked, items: readonly T[]): Answer<T[]> {
  const { page = '0', size = '50' } = context.req.query();
  const [number, length] = [Number(page), Number(size)];
  const totalPages = Math.ceil(items.length / length);
  const pagination = { number, totalPages, totalElements: items.length, last: number >= totalPages - 1 };
  return { ...answer(items.slice(number * length, (number + 1) * length)), metaData: { httpStatus: 'OK', pagination } };
}

export const payeesOf = ({ var: { book } }: Asked, pks: readonly string[]): Payee[] =>
  pks.map((pk) => book.payees.get(pk)).filter((payee) => payee !== undefined);

/** A payee as the user may see them, on request with the checks: kept ones, or one that is ready to be filled in. */
export function shownPayee({ var: { book, seesPay } }: Asked, payPeriod: PayPeriod, payee: Payee, withChecks = true): PayeeRecord {
  const { pk, workerPayType, worker, agencyInfo } = payee;
  const record: PayeeRecord = { pk, workerPayType, worker, agencyInfo, totals: book.totalsOf(payPeriod, [payee]) };
  if (withChecks) {
    const kept = book.checksOf(payPeriod, payee);
    const checks = kept.length > 0 ? kept : [newCheck(payee, firstCheckId(payPeriod, payee))];
    record.checks = checks.map((check) => ({ ...check, checkWithholdings: undefined }));
  }
  return seesPay ? record : withoutPay.payee(record);
}

export function shownStanding({ var: { book, seesPay } }: Asked, payPeriod: PayPeriod): PayrollStanding {
  const full = book.standing(payPeriod);
  return seesPay ? full : withoutPay.standing(full);
}
