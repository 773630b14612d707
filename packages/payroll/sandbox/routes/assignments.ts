import type { Day } from '@vandrel/core/day';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { type Routes, refuse } from '@vandrel/sandbox/area';
import { isValid, parseISO, startOfDay } from 'date-fns';
import type {
  DistributionShare,
  JobRecord,
  TaxChoice,
  TaxChoices,
  WithholdingRecord,
} from '../../src/records/records';
import { decimalOf, sumOf, zero } from '../amounts';
import { filterByText } from '../companies/assignment-choices';
import { taxesFor } from '../companies/payees';
import { refuseWith } from '../messages';
import { isOpen } from '../pay-periods';
import { type AreaRequest, answer, change, pageOf } from './requests';

const payeeOf = ({ book, parameters, body }: AreaRequest) =>
  book.payees.get(parameters['pk'] ?? body?.pk);

const taxChoice = (
  { book }: AreaRequest,
  { id, name, state, resident }: WithholdingRecord,
): TaxChoice => ({
  id,
  name,
  state: state!,
  stateCode: book.assignmentChoices.stateCodeOf(state!),
  resident,
});

/**
 * Returns the days of work that are paid on a day. Jobs that have ended since may still be needed.
 */
const workdaysPaidOn = ({ book }: AreaRequest, payday: Day): [first: Day, last: Day] => {
  const startDays = book.payPeriods
    .filter(({ checkDate }) => checkDate.day === payday)
    .map(({ startDate }) => startDate.day);
  const [firstDay] = [payday, ...startDays].toSorted();
  return [firstDay!, payday];
};

/** Returns which tax setup a worker lacks for jobs in another state. */
const missingTaxSetup = (state: string | undefined, { book, company, language }: AreaRequest) => {
  if (state === undefined || (company.states as readonly string[]).includes(state))
    return undefined;
  const name = book.taxAreas.find((one) => one.state === state)?.name;
  return language === 'es' ? `impuestos de ${name}` : `${name} taxes`;
};

export const assignmentRoutes: Routes<'payroll'> = {
  'GET /payroll-rem/jobs': (asked) => {
    const { checkdate = '', search } = asked.parameters;
    const jobs = asked.book.assignmentChoices.jobs(...workdaysPaidOn(asked, checkdate));
    const shown = jobs.map(
      ({ taxState, ...job }): JobRecord => ({ ...job, missing: missingTaxSetup(taxState, asked) }),
    );
    return pageOf(asked, filterByText(shown, search));
  },
  'GET /payroll-rem/laborassignments': (asked) => {
    const { payPeriods, assignmentChoices } = asked.book;
    const nextPayPeriod = payPeriods.find(isOpen);
    if (!nextPayPeriod) return pageOf(asked, []);
    const { startDate, checkDate } = nextPayPeriod;
    const laborAssignments = assignmentChoices.laborAssignments(startDate.day, checkDate.day);
    return pageOf(asked, filterByText(laborAssignments, asked.parameters['search']));
  },
  'GET /payroll-rem/organizations': (asked) => {
    const { above = null, search, organizationids } = asked.parameters;
    const { departments } = asked.book.assignmentChoices;
    if (organizationids) {
      const ids = organizationids.split(',');
      const organizations = departments.filter(({ id }) => ids.includes(`CA:${id}`));
      return answer({
        organizations: organizations.map(({ id, name, path }) => ({
          organizationId: id,
          shortName: name,
          fullOrganizationPath: path,
        })),
      });
    }
    if (!search)
      return pageOf(
        asked,
        departments.filter((department) => department.above === above),
      );
    const searchable = departments.map(({ above: _, ...department }) => department);
    return pageOf(asked, filterByText(searchable, search));
  },
  'GET /payroll-rem/shifts': (asked) =>
    pageOf(asked, filterByText(asked.book.assignmentChoices.shifts, asked.parameters['search'])),
  'GET /payroll-rem/classcodes': (asked) => {
    const { state } = payeeOf(asked) ?? {};
    const classCodes = state ? asked.book.assignmentChoices.classCodesOf(state) : [];
    return pageOf(asked, filterByText(classCodes, asked.parameters['search']));
  },
  'GET /payroll-rem/taxchoices': (asked) => {
    const payee = payeeOf(asked) ?? refuse(404);
    const { stateWithholdings, localWithholdings } = taxesFor(payee);
    const states = stateWithholdings.filter(
      ({ regulationType }) => regulationType === 'INCOME_TAX',
    );
    const locals = localWithholdings.filter(
      ({ percentOfEarningsTaxed }) => percentOfEarningsTaxed !== null,
    );
    return answer<TaxChoices>({
      states: states.map((tax) => taxChoice(asked, tax)),
      locals: locals.map((tax) => taxChoice(asked, tax)),
    });
  },

  'POST /payroll-rem/jobs/end': change(({ company, user, world, body, language }) => {
    const settings = world.book('company', company);
    if (!settings.mayChange(user, 'jobs')) return refuse(403);
    const endDate = parseISO(body.endDate);
    if (!isValid(endDate)) return refuse(400);
    if (endDate < startOfDay(world.now())) return refuseWith('JOB123', { language });
    const ids = new Set<string>(body.ids);
    for (const job of settings.jobs.records)
      if (ids.has(job.primaryId.entityKey)) settings.jobs.end(job, CalendarDate.from(endDate));
    return answer({});
  }),

  'GET /payroll-rem/autodistribution': (asked) => {
    const { book, parameters } = asked;
    const ownDistribution = book.distributions.get(parameters['correlationId'] ?? '');
    return answer(
      ownDistribution ?? book.assignmentChoices.usualDistribution(payeeOf(asked)?.worker),
    );
  },
  'POST /payroll-rem/autodistribution/override': change((asked) => {
    const { book, body, language } = asked;
    const shares: DistributionShare[] = body.shares;
    const unknown = shares.find(({ to }) => !book.assignmentChoices.find(to.id));
    if (unknown) return refuseWith({ id: 'CHARGE122', args: [unknown.to.name] }, { language }, 422);
    const total = sumOf(shares.map(({ percent }) => percent));
    const isValid =
      total.equals(decimalOf(100)) &&
      shares.every(({ percent }) => decimalOf(percent).isGreaterThan(zero));
    if (!isValid)
      return refuseWith({ id: 'SHARES124', args: [total.toString()] }, { language }, 422);
    const distribution = { shares, isOverridden: true };
    book.distributions.set(body.correlationId, distribution);
    return answer(distribution);
  }),
};
