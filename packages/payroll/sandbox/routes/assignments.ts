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
import { exact, sumOf, zero } from '../amounts';
import { filterByText } from '../companies/charge-list';
import { taxesFor } from '../companies/payees';
import { refuseWith } from '../messages';
import { isOpen } from '../pay-periods';
import { type AreaRequest, answer, change, pageOf } from './requests';

const payeeOf = ({ book, parameters, body }: AreaRequest) =>
  book.payees.get(parameters['pk'] ?? body?.pk);

const choice =
  ({ book }: AreaRequest) =>
  ({ id, name, state, resident }: WithholdingRecord): TaxChoice => ({
    id,
    name,
    state: state!,
    stateCode: book.chargeList.stateCodeOf(state!),
    resident,
  });

/**
 * Returns the days of work that are paid on a day. Jobs that have ended since may still be needed.
 */
const paidOn = ({ book }: AreaRequest, day: Day): [Day, Day] => {
  const starts = book.payPeriods
    .filter(({ checkDate }) => checkDate.day === day)
    .map(({ startDate }) => startDate.day);
  return [[day, ...starts].toSorted()[0]!, day];
};

/** Returns which tax setup a worker lacks for jobs in another state. */
const missingFor = (state: string | undefined, { book, company, language }: AreaRequest) => {
  if (state === undefined || (company.states as readonly string[]).includes(state))
    return undefined;
  const name = book.taxAreas.find((one) => one.state === state)?.name;
  return language === 'es' ? `impuestos de ${name}` : `${name} taxes`;
};

export const assignmentRoutes: Routes<'payroll'> = {
  'GET /payroll-rem/jobs': (asked) => {
    const { checkdate = '', search } = asked.parameters;
    const jobs = asked.book.chargeList.jobs(...paidOn(asked, checkdate));
    const shown = jobs.map(
      ({ taxState, ...job }): JobRecord => ({ ...job, missing: missingFor(taxState, asked) }),
    );
    return pageOf(asked, filterByText(shown, search));
  },
  'GET /payroll-rem/laborassignments': (asked) => {
    const next = asked.book.payPeriods.find(isOpen);
    const all = next
      ? asked.book.chargeList.laborAssignments(next.startDate.day, next.checkDate.day)
      : [];
    return pageOf(asked, filterByText(all, asked.parameters['search']));
  },
  'GET /payroll-rem/organizations': (asked) => {
    const { above = null, search, organizationids } = asked.parameters;
    const all = asked.book.chargeList.departments;
    if (organizationids) {
      const wanted = organizationids.split(',');
      const organizations = all.filter(({ id }) => wanted.includes(`CA:${id}`));
      return answer({
        organizations: organizations.map(({ id, name, path }) => ({
          organizationId: id,
          shortName: name,
          fullOrganizationPath: path,
        })),
      });
    }
    const shown = search
      ? filterByText(
          all.map(({ above: _, ...one }) => one),
          search,
        )
      : all.filter((one) => one.above === above);
    return pageOf(asked, shown);
  },
  'GET /payroll-rem/shifts': (asked) =>
    pageOf(asked, filterByText(asked.book.chargeList.shifts, asked.parameters['search'])),
  'GET /payroll-rem/classcodes': (asked) => {
    const { state } = payeeOf(asked) ?? {};
    return pageOf(
      asked,
      filterByText(
        state ? asked.book.chargeList.classCodesOf(state) : [],
        asked.parameters['search'],
      ),
    );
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
      states: states.map(choice(asked)),
      locals: locals.map(choice(asked)),
    });
  },

  'POST /payroll-rem/jobs/end': change(({ company, user, world, body, language }) => {
    const settled = world.book('company', company);
    if (!settled.mayChange(user, 'jobs')) return refuse(403);
    const endDate = parseISO(body.endDate);
    if (!isValid(endDate)) return refuse(400);
    if (endDate < startOfDay(world.now())) return refuseWith('JOB123', { language });
    const ids = new Set<string>(body.ids);
    for (const job of settled.jobs.records)
      if (ids.has(job.primaryId.entityKey)) settled.jobs.end(job, CalendarDate.from(endDate));
    return answer({});
  }),

  'GET /payroll-rem/autodistribution': (asked) => {
    const { book, parameters } = asked;
    const kept = book.distributions.get(parameters['correlationId'] ?? '');
    return answer(kept ?? book.chargeList.usualDistribution(payeeOf(asked)?.worker));
  },
  'POST /payroll-rem/autodistribution/override': change((asked) => {
    const { book, body, language } = asked;
    const shares: DistributionShare[] = body.shares;
    const unknown = shares.find(({ to }) => !book.chargeList.find(to.id));
    if (unknown) return refuseWith({ id: 'CHARGE122', args: [unknown.to.name] }, { language }, 422);
    const all = sumOf(shares.map(({ percent }) => percent));
    const isSound =
      all.equals(exact(100)) && shares.every(({ percent }) => exact(percent).isGreaterThan(zero));
    if (!isSound) return refuseWith({ id: 'SHARES124', args: [all.toString()] }, { language }, 422);
    const kept = { shares, isOverridden: true };
    book.distributions.set(body.correlationId, kept);
    return answer(kept);
  }),
};
