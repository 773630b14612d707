import type { ClientPayrollData } from '@vandrel/app-payroll/remote';
import { payComponents } from './catalogue';
import { answer, type PayrollService, pageOf, refuse, withPayPeriod } from './requests';
import { printsItself } from './review';

/** The payroll center, and how a company pays. */
export function setUp(service: PayrollService) {
  service.get('/payperiods', (context) => {
    const statuses = context.req.query('status')?.toUpperCase().split(',');
    const wanted = context.var.book.payPeriods.filter((one) => !statuses || statuses.includes(one.payPeriodStatusType.id));
    return context.json(pageOf(context, wanted));
  });
  service.get(
    '/payperiods/:payPeriodId',
    withPayPeriod((payPeriod) => payPeriod),
  );
  service.post('/payperiod/changeautodistribution', async (context) => {
    const { payPeriodId, autoDistBlocked } = await context.req.json();
    const payPeriod = context.var.book.payPeriod(payPeriodId);
    if (!payPeriod) return refuse(context, 404);
    payPeriod.autoDistBlocked = Boolean(autoDistBlocked);
    return context.json(answer({ payPeriod }));
  });

  service.get('/clientpayrolldata', (context) => {
    const { earningsLayouts, checkTemplates, payees } = context.var.book;
    const units = new Set(Array.from(payees.values(), ({ worker }) => worker?.organizationUnit).filter((unit) => unit !== undefined));
    const data: ClientPayrollData = {
      clientPayComponents: [...payComponents],
      clientOrganizations: Array.from(units, (name, at) => ({ organizationId: `${at + 1}`, shortName: name, fullOrganizationPath: name })),
      earningsLayouts,
      checkTemplates,
      clientPayrollProducts: [{ id: '2001', configurationOptions: printsItself(context.var.company) ? [2051] : [] }],
    };
    return context.json(answer(data));
  });
  service.post('/earningslayouts', async (context) => {
    const { earningsLayouts } = context.var.book;
    const layout = await context.req.json();
    const at = earningsLayouts.findIndex((one) => one.id === layout.id);
    earningsLayouts.splice(at < 0 ? earningsLayouts.length : at, 1, layout);
    return context.json(answer(layout));
  });

  service.post('/workernotes', async (context) => {
    const { partyIds } = await context.req.json<{ partyIds: string[] }>();
    const { notes } = context.var.book;
    return context.json(answer(Object.fromEntries(partyIds.map((id) => [id, notes.get(id) ?? []]))));
  });

  service.get('/quickpayroll', (context) => context.json(answer(context.var.book.preferences)));
  service.post('/payentrypreferences/save', async (context) => {
    const sent = await context.req.json();
    context.var.book.preferences = {
      isAutoCheckForPaySalary: Boolean(sent.autoCheckForPaySalary),
      isAutoCheckForPayHourly: Boolean(sent.autoCheckForPayHourly),
      isAutoCheckForPaySalariedContractors: Boolean(sent.autoCheckForPaySalariedContractors),
      isAutoCheckForPayHourlyContractors: Boolean(sent.autoCheckForPayHourlyContractors),
      isAutoCheckForRecurringEarnings: Boolean(sent.autoCheckForRecurringEarnings),
    };
    return context.json(answer({ success: true }));
  });
}
