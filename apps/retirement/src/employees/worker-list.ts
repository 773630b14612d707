import { optionsFilter } from '@vandrel/framework/filters';
import { type Columns, list } from '@vandrel/framework/list';
import { PEOPLE } from '@vandrel/people/adding';
import { rels } from '../shared/codes';
import { hidesBirthDates } from '../shared/pay-figures';
import type { PlanCompany, RetirementWorker } from '../shared/records';
import { can } from '../shared/remote';
import { nameColumn } from '../shared/row-person';
import { loadIncompleteWorkers, workersOf } from '../shared/workers';
import { categoryFilter } from './filter-category';
import type { Key } from './texts/en';
import { Actions, Deferral, Enrollment, hasActions, Missing, Name } from './worker-cells';

const missingTexts = {
  DATE_OF_BIRTH: 'retirement.missing.DATE_OF_BIRTH',
  HIRE_DATE: 'retirement.missing.HIRE_DATE',
  TERMINATION_DATE: 'retirement.missing.TERMINATION_DATE',
  TAX_ID: 'retirement.missing.TAX_ID',
  PAYROLL_NUMBER: 'retirement.missing.PAYROLL_NUMBER',
  CLASSIFICATION: 'retirement.missing.CLASSIFICATION',
} as const satisfies Record<string, Key>;
const enrollmentTexts = {
  ENROLLED: 'retirement.enrollment.ENROLLED',
  ELIGIBLE: 'retirement.enrollment.ELIGIBLE',
  NOT_ELIGIBLE: 'retirement.enrollment.NOT_ELIGIBLE',
  OPTED_OUT: 'retirement.enrollment.OPTED_OUT',
  TERMINATED: 'retirement.enrollment.TERMINATED',
} as const satisfies Record<string, Key>;
const employmentTexts = {
  ACTIVE: 'retirement.employment.ACTIVE',
  INACTIVE: 'retirement.employment.INACTIVE',
  TERMINATED: 'retirement.employment.TERMINATED',
} as const satisfies Record<string, Key>;

export const hasMissingInfo = ({ missingInfo }: RetirementWorker) => Boolean(missingInfo?.length);

/** Returns the list of a company's participants. */
export const workerList = (company: PlanCompany, sortedBy: 'name' | 'missingInfo') =>
  list<RetirementWorker>()({
    key: ({ employeeNumber }) => `${employeeNumber}`,
    subject: () => company.companyId,
    load: async () => (await workersOf(company)).retirementWorkers,
    columns: {
      name: nameColumn('retirement.people.name' satisfies Key, Name),
      payrollEmployeeNumber: { text: 'retirement.people.number', search: true, hidden: true },
      missingInfo: {
        text: 'retirement.people.missing',
        value: (row) => (hasMissingInfo(row) ? row.missingInfo : undefined),
        sort: 'asc',
        draw: Missing,
        texts: missingTexts,
      },
      enrollmentStatus: {
        text: 'retirement.people.enrollment',
        sort: 'asc',
        draw: Enrollment,
        texts: enrollmentTexts,
      },
      hireDate: { text: 'retirement.people.hireDate', sort: 'desc', date: 'medium' },
      dateOfBirth: {
        text: 'retirement.people.birthDate',
        sort: 'desc',
        date: 'medium',
        // The service sends no birth dates to users who can't edit employees.
        hidden: !can(company, rels.census) || hidesBirthDates(company),
      },
      employmentStatus: {
        text: 'retirement.people.employment',
        sort: 'asc',
        texts: employmentTexts,
      },
      deferralRate: {
        text: 'retirement.people.deferral',
        sort: 'desc',
        align: 'end',
        draw: Deferral,
      },
      lacks: { text: 'retirement.people.missing', value: hasMissingInfo, hidden: true },
    },
    extraColumns: (): Columns<RetirementWorker> =>
      hasActions(company)
        ? { actions: { text: 'retirement.people.actions', hasTools: true, draw: Actions } }
        : {},
    filters: {
      missingInfo: categoryFilter('missingInfo', missingTexts),
      enrollmentStatus: categoryFilter('enrollmentStatus', enrollmentTexts),
      employmentStatus: categoryFilter('employmentStatus', employmentTexts),
      lacks: optionsFilter({ true: 'retirement.people.onlyMissing' satisfies Key }),
    },
    // Filters by missing data, so that completed employees disappear and the others stay in view.
    savedFilters: async () => {
      if (sortedBy !== 'missingInfo') return {};
      const incomplete = await loadIncompleteWorkers(company).catch(() => undefined);
      return incomplete?.totalRetirementWorkers ? { lacks: ['true'] as const } : {};
    },
    sortedBy,
    follows: PEOPLE,
    remember: 'retirement.employees',
  });
