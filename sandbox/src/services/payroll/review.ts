import type { OnsitePrintFlags, PayPeriod } from '@vandrel/app-payroll/remote';
import type { Service } from '../../sandbox';
import type { Company } from '../../world';
import { orZero } from './amounts';
import type { Book } from './book';
import { holidaysFrom } from './holidays';
import { answer, type PayrollService, pageOf, refuse, withPayPeriod } from './requests';
import { mayRunPayrollOf } from './rights';
import type { Payee } from './sample';
import { totalsOf, withoutAmounts } from './totals';

/** A run of real-time payments takes no more than this. */
const realTimeLimit = 25_000;
/** For real-time payments. */
export const takesTooMuch = (book: Book, payPeriod: PayPeriod) =>
  orZero(book.totalsOf(payPeriod, book.payees.values()).amount).asNumber() > realTimeLimit;
/** Some banks take no real-time payments. */
const takesRealTime = ({ pk }: Payee) => Number(pk) % 5 !== 0;
/** The caterer prints its checks itself, and forgets it now and then. */
export const printsItself = ({ clientId }: Company) => clientId === '10088';

/** What is asked before a payroll is submitted: what is paid and how, what is still missing, and what is delivered. */
export function review(service: PayrollService) {
  service.get(
    '/loadPayrollTotals',
    withPayPeriod((payPeriod, { var: { book, seesPay } }) => {
      const totals = totalsOf(book, payPeriod);
      return seesPay ? totals : withoutAmounts(totals);
    }),
  );
  service.get('/workerswithoutchecks', (context) => {
    const { book } = context.var;
    const payPeriod = book.payPeriod(context.req.query('payperiodid') ?? '');
    if (!payPeriod) return refuse(context, 404);
    const missing = [...book.payees.values()].filter((payee) => payee.worker && book.checksOf(payPeriod, payee).length === 0);
    return context.json(
      pageOf(
        context,
        missing.map(({ worker }) => ({ ...worker, rate: null })),
      ),
    );
  });

  for (const routes of [payments, alerts, delivery]) routes(service);
}

function payments(service: PayrollService) {
  service.get(
    '/payrolloverrides',
    withPayPeriod(() => ({ payrollOverrides: [] })),
  );
  service.post(
    '/sdachEligibility/validate',
    withPayPeriod(() => ({ validationErrors: [] })),
  );
  service.post(
    '/rtpEligibility/validate',
    withPayPeriod((payPeriod, { var: { book } }) => ({ validationErrors: takesTooMuch(book, payPeriod) ? ['AMOUNT_ABOVE_LIMIT'] : [] })),
  );
  service.get('/rtpRules', (context) => context.json(answer({ maximumAmount: realTimeLimit })));
  service.get(
    '/fpaEligibility/validate',
    withPayPeriod((payPeriod, { req, var: { book } }) => {
      const areCounted =
        req.query('usePayPeriodChecks') === 'true' ? (payee: Payee) => book.checksOf(payPeriod, payee).length > 0 : Boolean;
      const workers = [...book.payees.values()].filter((payee) => payee.worker && areCounted(payee));
      return { rtpEligibleWorkerCount: workers.filter(takesRealTime).length, totalWorkerCount: workers.length };
    }),
  );
  service.get('/nationalaccounts', (context) => context.json(answer([])));
  service.get('/holidays', (context) => context.json(answer(holidaysFrom(new Date().getFullYear()))));
}

function alerts(service: PayrollService) {
  service.get(
    '/onsiteprintflags/:payPeriodId',
    withPayPeriod((payPeriod, { var: { book, company } }): OnsitePrintFlags => {
      const unFlaggedWorkerRegularChecksCount = printsItself(company) ? book.totalsOf(payPeriod, book.payees.values()).checkCount : 0;
      return { negotiableOnlyFlag: false, unFlaggedWorkerRegularChecksCount };
    }),
  );
  service.get('/processedPayroll/unprintedPayPeriods', (context) => {
    const { book, company } = context.var;
    const last = book.payPeriods.findLast((one) => one.payPeriodStatusType.id === 'RELEASED');
    return context.json(answer(printsItself(company) && last ? [last] : []));
  });
  service.get('/checkstubblocks', (context) =>
    context.json(answer(printsItself(context.var.company) ? [{ checkStubRuleId: '1', checkStubRuleName: 'Until payday' }] : [])),
  );
  service.get('/checkstubblocks/:ruleId/hiddenworkerchecks', (context) => context.json(pageOf(context, ['7001', '7002'])));
}

const packages = [
  {
    deliveryPackageId: 11,
    deliveryPackageName: 'Online reports',
    deliveryMethodName: 'Online',
    temporaryDeliveryOverrideId: '',
    deliveryAddress: { addressType: 'ELECTRONIC' },
    items: [{ reportCode: 'PYRJRN', deliveryMediumType: 'ELECTRONIC', quantity: 1 }],
  },
  {
    deliveryPackageId: 12,
    deliveryPackageName: 'Checks and reports',
    deliveryMethodName: 'Courier, next day',
    temporaryDeliveryOverrideId: '',
    deliveryAddress: { addressType: 'POSTAL', locAttnTo: 'Nora Okafor' },
    items: [
      { reportCode: 'CHECKS', deliveryMediumType: 'PAPER', quantity: 1 },
      { reportCode: 'PYRJRN', deliveryMediumType: 'PAPER', quantity: 2 },
    ],
  },
];

function delivery(service: PayrollService) {
  service.get(
    '/packageoverrides',
    withPayPeriod(() => ({ content: [{ packageOverrides: packages.map(({ items: _items, ...override }) => override) }] })),
  );
  service.get('/packagecontents', (context) => {
    const ids = context.req.query('packageids')?.split(',') ?? [];
    const itemsOf = (id: string) => packages.find((one) => `${one.deliveryPackageId}` === id)?.items ?? [];
    return context.json(answer(ids.map((packageId) => ({ content: [{ packageId, deliveryItems: itemsOf(packageId) }] }))));
  });
}

/** Asked without naming a company, or across several: only for those of the user there is an answer. */
export function acrossCompanies(app: Service) {
  app.get('/payroll-rem/clientprofiles', (context) => {
    const { world, session } = context.var;
    const account = context.req.query('cltacctnbrs')?.replace(/^ca:/i, '');
    const asked = world.companies.filter(
      ({ caid, displayId }) => [undefined, displayId].includes(account) && mayRunPayrollOf(session.user, caid),
    );
    const payrollClientProfiles = asked.map((one) => ({ caClientAccountNumber: one.displayId, activeWorkerCount: one.people.length }));
    return context.json(answer({ payrollClientProfiles }));
  });
  app.post('/payroll-rem/changeRequests/countByCaid', async (context) => {
    const { world, session } = context.var;
    const { caids } = await context.req.json<{ caids: string }>();
    const asked = world.companies.filter(({ caid }) => caids.split(',').includes(caid) && mayRunPayrollOf(session.user, caid));
    return context.json(answer(asked.map((company) => ({ caid: company.caid, count: printsItself(company) ? 0 : 1 }))));
  });
}
