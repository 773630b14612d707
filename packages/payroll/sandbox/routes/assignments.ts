import { CalendarDate } from '@vandrel/framework/calendar-date';
import { type Routes, refuse } from '@vandrel/sandbox/area';
import type { State } from '@vandrel/sandbox/companies';
import { isValid, parseISO, startOfDay } from 'date-fns';
import type { DistributionShare, TaxChoices, WithholdingRecord } from '../../src/records/records';
import { exact, sumOf, zero } from '../amounts';
import { classCodesOf, found, stateCodes, usualDistribution } from '../companies/charge-list';
import { taxesFor } from '../companies/payees';
import { refuseWith } from '../messages';
import { type Asked, answer, change, pageOf } from './requests';

const payeeOf = ({ book, parameters, body }: Asked) => book.payees.get(parameters['pk'] ?? body?.pk);

const choice = ({ id, name, state, resident }: WithholdingRecord) => ({
  id,
  name,
  state: state!,
  stateCode: stateCodes[state as State],
  resident,
});

/** Some jobs are across the river, where not everybody's taxes are set up. */
const missingFor = (at: number, language: string) =>
  at % 9 === 8 ? (language === 'es' ? 'impuestos de West Virginia' : 'West Virginia taxes') : undefined;

/** What pay can be charged to, and how it is spread. */
export const assignments: Routes<'payroll'> = {
  'GET /payroll-rem/jobs': (asked) => {
    const { checkdate = '', search } = asked.parameters;
    const jobs = asked.book.chargeList.jobs.map((job, at) => ({ ...job, missing: missingFor(at, asked.language) }));
    const open = jobs.filter(({ endDate }) => !endDate || endDate.day >= checkdate);
    return pageOf(asked, found(open, search));
  },
  'GET /payroll-rem/laborassignments': (asked) => pageOf(asked, found(asked.book.chargeList.laborAssignments, asked.parameters['search'])),
  'GET /payroll-rem/organizations': (asked) => {
    const { above = null, search, organizationids } = asked.parameters;
    const all = asked.book.chargeList.departments;
    if (organizationids) {
      const wanted = organizationids.split(',').map((id) => id.replace(/^CA:/, ''));
      const organizations = all.filter(({ id }) => wanted.includes(id));
      return answer({
        organizations: organizations.map(({ id, name, path }) => ({ organizationId: id, shortName: name, fullOrganizationPath: path })),
      });
    }
    const shown = search
      ? found(
          all.map(({ above: _, ...one }) => one),
          search,
        )
      : all.filter((one) => one.above === above);
    return pageOf(asked, shown);
  },
  'GET /payroll-rem/shifts': (asked) => pageOf(asked, found(asked.book.chargeList.shifts, asked.parameters['search'])),
  'GET /payroll-rem/classcodes': (asked) => {
    const { state } = payeeOf(asked) ?? {};
    return pageOf(asked, found(state ? classCodesOf(state) : [], asked.parameters['search']));
  },
  'GET /payroll-rem/taxchoices': (asked) => {
    const payee = payeeOf(asked);
    if (!payee) return refuse(404);
    const { stateWithholdings, localWithholdings } = taxesFor(payee);
    const states = stateWithholdings.filter(({ regulationType }) => regulationType === 'INCOME_TAX');
    const locals = localWithholdings.filter(({ percentOfEarningsTaxed }) => percentOfEarningsTaxed !== null);
    return answer<TaxChoices>({ states: states.map(choice), locals: locals.map(choice) });
  },

  'POST /payroll-rem/jobs/end': change(({ book, world, body, language }) => {
    const endDate = parseISO(body.endDate);
    if (!isValid(endDate)) return refuse(400);
    if (endDate < startOfDay(world.now())) return refuseWith({ id: 'JOB123' }, language);
    const ids = new Set<string>(body.ids);
    for (const job of book.chargeList.jobs) if (ids.has(job.id)) job.endDate = CalendarDate.from(endDate);
    return answer({});
  }),

  'GET /payroll-rem/autodistribution': (asked) => {
    const { book, parameters } = asked;
    const kept = book.distributions.get(parameters['correlationId'] ?? '');
    return answer(kept ?? usualDistribution(book.chargeList, payeeOf(asked)?.worker));
  },
  'POST /payroll-rem/autodistribution/override': change((asked) => {
    const { book, body, language } = asked;
    const { jobs, laborAssignments } = book.chargeList;
    const shares: DistributionShare[] = body.shares;
    const unknown = shares.find(({ to }) => ![...jobs, ...laborAssignments].some(({ id }) => id === to.id));
    if (unknown) return refuseWith({ id: 'CHARGE122', args: [unknown.to.name] }, language, 422);
    const all = sumOf(shares.map(({ percent }) => percent));
    const isSound = all.equals(exact(100)) && shares.every(({ percent }) => exact(percent).isGreaterThan(zero));
    if (!isSound) return refuseWith({ id: 'SHARES124', args: [all.toString()] }, language, 422);
    const kept = { shares, isOverridden: true };
    book.distributions.set(body.correlationId, kept);
    return answer(kept);
  }),
};
