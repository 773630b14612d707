import { type Routes, refuse } from '@vandrel/sandbox/area';
import type { ClientPayrollData } from '../src/records/records';
import { entriesOf, layoutsFor } from './arrange';
import { addPayComponent, payComponent, payComponents } from './catalogue';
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

  'GET /payroll-rem/clientpayrolldata': (asked) => {
    const { company, book } = asked;
    const { checkTemplates, filterGroups, payees } = book;
    const units = new Set(Array.from(payees.values(), ({ worker }) => worker?.organizationUnit).filter((unit) => unit !== undefined));
    return answer<ClientPayrollData>({
      clientPayComponents: [...payComponents, ...book.ownPayComponents],
      clientOrganizations: Array.from(units, (name, at) => ({ organizationId: `${at + 1}`, shortName: name, fullOrganizationPath: name })),
      ...entriesOf(asked),
      earningsLayouts: layoutsFor(asked),
      filterGroups,
      checkTemplates,
      clientPayrollProducts: [{ id: '2001', configurationOptions: printsItself(company) ? [2051, 2052] : [] }],
    });
  },

  'POST /payroll-rem/clientpaycomponents/disability': change(({ book, body: { name, like } }) => {
    const model = payComponent(like);
    if (!model || !name) return refuse(400);
    const component = book.ownPayComponents.find((one) => one.name === name) ?? addPayComponent({ ...model, name });
    if (!book.ownPayComponents.includes(component)) book.ownPayComponents.push(component);
    return answer(component);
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
