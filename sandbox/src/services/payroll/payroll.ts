/*
 * Connects the payroll routes to the sandbox and mounts them under `/payroll-rem`. A request's pay
 * period is found by `withPayPeriod`, or by `withOpenPayPeriod` for the routes that change or
 * prepare checks. Handlers then read or change the book in the request's context, which holds the
 * payees and their checks. Routes that change checks also return the payroll's new standing. Where
 * `seesPay` is false, the handlers here pass checks, taxes and totals through `withoutPay` before
 * they answer.
 */
import type { PayeeRecord, PayTypeGroup, SaveChecksRequest } from '@vandrel/app-payroll/remote';
import type { Service } from '../../sandbox';
import { firstCheckId } from './book';
import { payComponent } from './catalogue';
import { line, newCheck } from './checks';
import { reports } from './reports';
import {
  answer,
  type PayrollService,
  payeesOf,
  payrollService,
  shownPayee,
  shownStanding,
  withOpenPayPeriod,
  withPayPeriod,
} from './requests';
import { acrossCompanies, review } from './review';
import { payrollRights, withoutPay } from './rights';
import type { Payee } from './sample';
import { previewCheck, saveChecks } from './save';
import { setUp } from './set-up';
import { submission } from './submission';
import { payrollSwitches } from './switches';

/** Payrolls that are kept, calculated and, where something is wrong with them, refused. */
export function payroll(app: Service) {
  payrollRights(app);
  payrollSwitches(app);
  const service = payrollService();
  // All groups must be added before `app.route` below, which takes over only the routes that the
  // service has at that moment.
  for (const routes of [setUp, checks, automaticChecks, review, submission, reports]) routes(service);
  acrossCompanies(app);
  app.route('/payroll-rem', service as never);
}

function checks(service: PayrollService) {
  service.get(
    '/payees/:payPeriodId',
    withPayPeriod((payPeriod, context) =>
      Array.from(context.var.book.payees.values(), (payee) => shownPayee(context, payPeriod, payee, false)),
    ),
  );
  // This only reads, but it is a POST so that the list of payees can travel in the body.
  service.post(
    '/payees/:payPeriodId/checks',
    withPayPeriod(async (payPeriod, context) => {
      const { pks } = await context.req.json<{ pks: string[] }>();
      return payeesOf(context, pks).map((payee) => shownPayee(context, payPeriod, payee));
    }),
  );
  service.post(
    '/checks/:payPeriodId/withholdings',
    withPayPeriod(async (payPeriod, context) => {
      const { pk, correlationId } = await context.req.json<{ pk: string; correlationId: string }>();
      const [payee] = payeesOf(context, [pk]);
      // A check that is already in the book is found by its correlation id. Otherwise a new one is
      // made just to read its taxes, and it isn't added to the book here. An unknown payee gives
      // undefined.
      const kept = payee && context.var.book.checksOf(payPeriod, payee).find((check) => check.id.correlationId === correlationId);
      const taxes = (kept ?? (payee && newCheck(payee, correlationId)))?.checkWithholdings;
      return taxes && !context.var.seesPay ? withoutPay.taxes(taxes) : taxes;
    }),
  );

  service.post(
    '/checks/:payPeriodId/save',
    withOpenPayPeriod(async (payPeriod, context) => {
      const { payees } = await context.req.json<SaveChecksRequest>();
      const { book, language, seesPay } = context.var;
      // Refused lines don't throw: the messages go out beside the data. The standing is spread
      // last, so its members replace those of the same name in `data`, and the client sees the
      // payroll as it is after the save.
      const { data, messages } = saveChecks(book, payPeriod, payees, language);
      const shown = { ...data, payPeriodChecks: seesPay ? data.payPeriodChecks : data.payPeriodChecks.map(withoutPay.check) };
      return answer({ ...shown, ...shownStanding(context, payPeriod) }, messages);
    }),
  );
  service.post(
    '/checks/:payPeriodId/delete',
    withOpenPayPeriod(async (payPeriod, context) => {
      const { pk, checkId } = await context.req.json<{ pk: string; checkId: string }>();
      for (const payee of payeesOf(context, [pk])) context.var.book.remove(payPeriod, payee, checkId);
      return answer(shownStanding(context, payPeriod));
    }),
  );
  service.post(
    '/precalccheck/previewcheck/:payPeriodId',
    withPayPeriod(async (payPeriod, context) => {
      const { workerInfo, restCheckToPreview } = await context.req.json();
      const [payee] = payeesOf(context, [workerInfo.workerID.entityKey]);
      const check = payee && previewCheck(context.var.book, payPeriod, payee, restCheckToPreview);
      return { dtoCheck: check && !context.var.seesPay ? withoutPay.check(check) : check };
    }),
  );
  service.post(
    '/reviewpayroll/grouptotals/:payPeriodId',
    withPayPeriod(async (payPeriod, context) => {
      const { payType } = await context.req.json();
      const { book, seesPay } = context.var;
      // "ALL" skips the comparison. Any other value must equal the payee's pay type exactly, so an
      // unknown one gives the totals of no payees.
      const payees = [...book.payees.values()].filter((payee) => payType === 'ALL' || payee.workerPayType === payType);
      const totals = book.totalsOf(payPeriod, payees);
      return seesPay ? totals : withoutPay.totals(totals);
    }),
  );
}

function automaticChecks(service: PayrollService) {
  /** Ready to be filled in: nothing is kept until they are saved. */
  service.post(
    '/checks/:payPeriodId/addChecks',
    withOpenPayPeriod(async (payPeriod, context) => {
      const { newFirstRegularCheckWorkerIds = [], additionalRegularCheckWorkerIds = [], templateId } = await context.req.json();
      const template = context.var.book.checkTemplates.find((one) => one.id.entityKey === templateId);
      // The prepared check replaces the record's checks after `shownPayee` has run, so pay has to
      // be hidden once more at the end. Line ids join the check's id and the component: check "c1"
      // with component "1001" gives "c1-1001".
      const prepared = (payee: Payee, id: string): PayeeRecord => {
        const check = { ...newCheck(payee, id), templateId: template?.id ?? null, checkWithholdings: undefined };
        for (const one of template?.clientPayCompIds ?? []) check.payComponents.push(line(payComponent(one)!, payee, `${id}-${one}`));
        const record = { ...shownPayee(context, payPeriod, payee, false), checks: [check] };
        return context.var.seesPay ? record : withoutPay.payee(record);
      };
      // A first check gets its id from the pay period and the payee alone, while each additional
      // one gets a random id. A payee in both lists therefore comes back twice, with different
      // checks.
      return answer([
        ...payeesOf(context, newFirstRegularCheckWorkerIds).map((payee) => prepared(payee, firstCheckId(payPeriod, payee))),
        ...payeesOf(context, additionalRegularCheckWorkerIds).map((payee) => prepared(payee, crypto.randomUUID())),
      ]);
    }),
  );

  /** Only for payees who have no check yet: asking twice pays nobody twice. */
  service.post(
    '/quickpayroll/autopay/:payPeriodId',
    withOpenPayPeriod(async (payPeriod, context) => {
      const { book } = context.var;
      const wanted = book.preferences;
      // Contractors have two preferences but share one pay type, so either preference turns on the
      // whole group. Vendors are never paid by type, though recurring earnings can still select
      // them.
      const isPaid: Record<PayTypeGroup, boolean> = {
        HOURLY: wanted.isAutoCheckForPayHourly,
        SALARY: wanted.isAutoCheckForPaySalary,
        OTHER: wanted.isAutoCheckForPayHourlyContractors || wanted.isAutoCheckForPaySalariedContractors,
        VENDOR: false,
      };
      // Recurring deductions alone don't count, and neither does a component that the catalogue
      // doesn't know.
      const hasRecurring = ({ recurring }: Payee) =>
        wanted.isAutoCheckForRecurringEarnings && Object.keys(recurring).some((id) => payComponent(id)?.kind === 'earning');
      // The list is complete before the first payment, so the new checks can't change who is
      // selected, and the answer names exactly the payees paid by this request.
      const unpaid = [...book.payees.values()].filter(
        (payee) => (isPaid[payee.workerPayType] || hasRecurring(payee)) && book.checksOf(payPeriod, payee).length === 0,
      );
      // The last argument is false for a payee who was selected only for recurring earnings.
      for (const payee of unpaid) book.payStandard(payPeriod, payee, isPaid[payee.workerPayType]);
      return answer({ ...shownStanding(context, payPeriod), payees: unpaid.map((payee) => shownPayee(context, payPeriod, payee)) });
    }),
  );
  service.post(
    '/quickpayroll/paystandard/:payPeriodId',
    withOpenPayPeriod(async (payPeriod, context) => {
      const { workerPKs } = await context.req.json<{ workerPKs: string[] }>();
      // Payees without a worker are left out. Unlike automatic pay, this doesn't look whether a
      // payee already has a check.
      const payees = payeesOf(context, workerPKs).filter(({ worker }) => worker);
      for (const payee of payees) context.var.book.payStandard(payPeriod, payee);
      return answer({ ...shownStanding(context, payPeriod), payees: payees.map((payee) => shownPayee(context, payPeriod, payee)) });
    }),
  );
}
