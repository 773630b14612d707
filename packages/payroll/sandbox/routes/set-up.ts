import { type Routes, refuse } from '@vandrel/sandbox/area';
import { uniq } from 'es-toolkit';
import type { ClientPayrollData, PayPeriod, PayPeriodOnDay } from '../../src/records/records';
import { holdsOf } from '../holds';
import type { KeptPayPeriod } from '../pay-periods';
import { describedIn } from '../pay-periods';
import { clientEntriesOf, layoutsFor } from './arrange';
import { type AreaRequest, answer, change, pageOf, withPayPeriod } from './requests';
import { hasOnsiteChecks } from './review';

const payPeriodOnDay = ({ primaryId, checkDate }: KeptPayPeriod): PayPeriodOnDay => ({
  payPeriodId: Number(primaryId.entityKey),
  checkDate: checkDate.day,
});

/** Returns a pay period for a list, including the kinds of its holds. */
function listedPayPeriod(
  payPeriod: KeptPayPeriod,
  { book, language, world }: AreaRequest,
): PayPeriod {
  const found = describedIn(language, payPeriod);
  if (payPeriod.payPeriodStatusType.id !== 'SUBMITTED') return found;
  const { payrollHolds, wireTransfer } = holdsOf(book, payPeriod, world.now());
  const kinds = [...payrollHolds.map(({ id }) => `${id}`), ...(wireTransfer ? ['WIRE'] : [])];
  return { ...found, holds: kinds.map((holdTypeId) => ({ holdTypeId })) };
}

/** The payroll center, and the company's payroll settings. */
export const setUpRoutes: Routes<'payroll'> = {
  'GET /payroll-rem/payperiods': (asked) => {
    const statuses = asked.parameters['status']?.toUpperCase().split(',');
    const found = asked.book.payPeriods.filter(
      (one) => !statuses || statuses.includes(one.payPeriodStatusType.id),
    );
    const shown = asked.parameters['projection']
      ? found.map(payPeriodOnDay)
      : found.map((one) => listedPayPeriod(one, asked));
    return pageOf<PayPeriodOnDay | PayPeriod>(asked, shown);
  },
  'GET /payroll-rem/payperiods/:payPeriodId': withPayPeriod((payPeriod, { language }) =>
    describedIn(language, payPeriod),
  ),
  'POST /payroll-rem/payperiod/changeautodistribution': change(
    ({ book, language, body: { payPeriodId, autoDistBlocked } }) => {
      const payPeriod = book.payPeriod(payPeriodId) ?? refuse(404);
      payPeriod.autoDistBlocked = Boolean(autoDistBlocked);
      return answer({ payPeriod: describedIn(language, payPeriod) });
    },
  ),

  'GET /payroll-rem/clientpayrolldata': (asked) => {
    const { company, book } = asked;
    const { checkTemplates, filterGroups, payees } = book;
    if (asked.parameters['only'] === 'earningsLayouts')
      return answer({ earningsLayouts: layoutsFor(asked) });
    if (asked.parameters['only'] === 'filterGroups') return answer({ filterGroups });
    const unitsOfPayees = Array.from(payees.values(), ({ worker }) => worker?.organizationUnit);
    const units = uniq(unitsOfPayees.filter((unit) => unit !== undefined));
    return answer<ClientPayrollData>({
      clientPayComponents: [...book.payComponents],
      clientOrganizations: units.map((name, index) => ({
        organizationId: `${index + 1}`,
        shortName: name,
        fullOrganizationPath: name,
      })),
      ...clientEntriesOf(asked),
      earningsLayouts: layoutsFor(asked),
      filterGroups,
      checkTemplates,
      clientStates: [...company.states],
      clientPayrollProducts: [
        { id: '2001', configurationOptions: hasOnsiteChecks(company) ? [2051, 2052] : [] },
      ],
    });
  },

  'POST /payroll-rem/clientpaycomponents/disability': change(({ book, body: { name, like } }) => {
    const model = book.payComponent(like);
    if (!model || !name) return refuse(400);
    const component = { ...model, name, clientPayComponentId: { entityKey: crypto.randomUUID() } };
    book.ownPayComponents.push(component);
    return answer(component);
  }),

  'POST /payroll-rem/workernotes': ({ world, company, body: { partyIds } }) =>
    answer(
      Object.fromEntries(
        partyIds.map((id: string) => [id, world.book('people', company).notesOf(id)]),
      ),
    ),

  'GET /payroll-rem/quickpayroll': ({ book, company }) =>
    answer({ ...book.preferences, ClientId: company.displayId, isSuccess: true }),
  'POST /payroll-rem/payentrypreferences/save': change(({ book, body }) => {
    const entry = (id: string | null) => (id ? { id } : null);
    book.preferences = {
      EESort: entry(body.eeSortTypeId),
      PostPayrollSubmission: entry(body.postPayrollSubmissionTypeId),
      PostFinalization: entry(body.postFinalizationTypeId),
      isAutoCheckForPaySalary: Boolean(body.autoCheckForPaySalary),
      isAutoCheckForPayHourly: Boolean(body.autoCheckForPayHourly),
      isAutoCheckForPaySalariedContractors: Boolean(body.autoCheckForPaySalariedContractors),
      isAutoCheckForPayHourlyContractors: Boolean(body.autoCheckForPayHourlyContractors),
      isAutoCheckForRecurringEarnings: Boolean(body.autoCheckForRecurringEarnings),
    };
    return answer({ success: true });
  }),
};
