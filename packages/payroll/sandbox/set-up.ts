import { type Routes, refuse } from '@vandrel/sandbox/area';
import type { ClientPayrollData } from '../src/records/records';
import { payComponents } from './catalogue';
import { answer, change, pageOf, withPayPeriod } from './requests';
import { printsItself } from './review';

/** The payroll center, and how a company pays. */
export const setUp: Routes<'payroll'> = {
  'GET /payroll-rem/payperiods': (asked) => {
    const statuses = asked.parameters['status']?.toUpperCase().split(',');
    return pageOf(
      asked,
      asked.book.payPeriods.filter((one) => !statuses || statuses.includes(one.payPeriodStatusType.id)),
    );
  },
  'GET /payroll-rem/payperiods/:payPeriodId': withPayPeriod((payPeriod) => payPeriod),
  'POST /payroll-rem/payperiod/changeautodistribution': change(({ book, body: { payPeriodId, autoDistBlocked } }) => {
    const payPeriod = book.payPeriod(payPeriodId);
    if (!payPeriod) return refuse(404);
    payPeriod.autoDistBlocked = Boolean(autoDistBlocked);
    return answer({ payPeriod });
  }),

  'GET /payroll-rem/clientpayrolldata': ({ company, book: { earningsLayouts, checkTemplates, payees } }) => {
    const units = new Set(Array.from(payees.values(), ({ worker }) => worker?.organizationUnit).filter((unit) => unit !== undefined));
    return answer<ClientPayrollData>({
      clientPayComponents: [...payComponents],
      clientOrganizations: Array.from(units, (name, at) => ({ organizationId: `${at + 1}`, shortName: name, fullOrganizationPath: name })),
      earningsLayouts,
      checkTemplates,
      clientPayrollProducts: [{ id: '2001', configurationOptions: printsItself(company) ? [2051, 2052] : [] }],
    });
  },
  'POST /payroll-rem/earningslayouts': change(({ book: { earningsLayouts }, body: layout }) => {
    const at = earningsLayouts.findIndex((one) => one.id === layout.id);
    earningsLayouts.splice(at < 0 ? earningsLayouts.length : at, 1, layout);
    return answer(layout);
  }),

  'POST /payroll-rem/workernotes': ({ book: { notes }, body: { partyIds } }) =>
    answer(Object.fromEntries(partyIds.map((id: string) => [id, notes.get(id) ?? []]))),

  'GET /payroll-rem/quickpayroll': ({ book }) => answer(book.preferences),
  'POST /payroll-rem/payentrypreferences/save': change(({ book, body }) => {
    book.preferences = {
      isAutoCheckForPaySalary: Boolean(body.autoCheckForPaySalary),
      isAutoCheckForPayHourly: Boolean(body.autoCheckForPayHourly),
      isAutoCheckForPaySalariedContractors: Boolean(body.autoCheckForPaySalariedContractors),
      isAutoCheckForPayHourlyContractors: Boolean(body.autoCheckForPayHourlyContractors),
      isAutoCheckForRecurringEarnings: Boolean(body.autoCheckForRecurringEarnings),
    };
    return answer({ success: true });
  }),
};
