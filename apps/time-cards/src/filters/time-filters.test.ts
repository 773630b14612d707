import { type Choice, Filters } from '@vandrel/framework/filters';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { employeeFilterTypes, jobCostingLevel, laborDistributionLevel } from '@vandrel/time/codes';
import { customFilters } from '@vandrel/time/custom-filters';
import { signIn } from '@vandrel/time/for-tests';
import { expect, test } from 'vitest';
import { detailsOf, employees, payrollPolicies, timeOffTypes, units } from './sources';
import { applyStageFilters, peopleAsked, type SummaryFilterValues, summaryFilters } from './summary-filters';

const week = { from: '2026-03-01', to: '2026-03-07' };
const one = (id: string) => [{ id, name: 'One' }];

test.each<[what: string, ask: (of: ClientSelectionItem) => Promise<readonly Choice[]>, first: string, caid?: string]>([
  ['units', units, 'Juniper & Finch Bakery | Main Street | Main Street / Bakery'],
  ['saved filters', customFilters, 'Early shift | Late and night shift'],
  ['jobs, where there are none', detailsOf(jobCostingLevel), ''],
  ['jobs', detailsOf(jobCostingLevel), 'Job 1001 | Job 1002 | Job 1003', 'A10140'],
  ['labor distribution', detailsOf(laborDistributionLevel), 'Regular operations | Inventory | Training', 'A10120'],
  ['payroll policies', payrollPolicies, 'Every two weeks'],
  ['types of time off', timeOffTypes, 'Vacation | Sick time | Personal day'],
  ['people', (company) => employees(company, week), 'Alvarez, Marisol | Bennett, Cole | Chowdhury, Anika'],
])('%s can be chosen as the company has them', async (_, ask, first, caid) => {
  const { company } = signIn('staff', caid);
  const choices = await ask(company);
  expect(
    choices
      .slice(0, 3)
      .map(({ name }) => name)
      .join(' | '),
  ).toBe(first);
});

test('the service is asked for what is chosen, and told which of it counts', () => {
  const asked = (values: Partial<SummaryFilterValues>) => {
    const filters = new Filters(summaryFilters(() => week));
    filters.edit(values);
    filters.apply();
    return peopleAsked(filters.applied);
  };
  const { EMPLOYEESTATUS, EMPLOYEESWITHMISSINGPUNCHES, HOMEORG, CUSTOMFILTER, UNSPECIFIED } = employeeFilterTypes;
  const nothing = {
    EmployeeCustomFilterId: 0,
    SelectedOrgFilterIds: [],
    SelectedEmployeeStatusFilterIds: [],
    IncludedEmployeesUserIds: [],
  };
  expect(asked({})).toEqual({ ...nothing, EmployeeFilterTypes: [EMPLOYEESTATUS], SelectedEmployeeStatusFilterIds: [1] });
  expect(asked({ status: [] })).toEqual({ ...nothing, EmployeeFilterTypes: [UNSPECIFIED] });
  expect(asked({ status: [], unit: one('111'), custom: one('2'), employee: one('7'), pills: ['missing'] })).toEqual({
    EmployeeFilterTypes: [EMPLOYEESWITHMISSINGPUNCHES, HOMEORG, CUSTOMFILTER],
    EmployeeCustomFilterId: 2,
    SelectedOrgFilterIds: [111],
    SelectedEmployeeStatusFilterIds: [],
    IncludedEmployeesUserIds: [7],
  });
});

test('filters are taken over from other screens, whatever form they have there', () => {
  expect(applyStageFilters({ employeeStatusFilter: '1,x,3,4', orgFilter: [12], customFilterId: 2 })).toEqual({
    status: ['1', '4'],
    unit: [{ id: '12', name: '12' }],
    custom: [],
  });
  const pills = { missingPunchesPillOn: true, exceptionsPillOn: false, unapprovedPillOn: true };
  const units = [{ id: '10_20_30', displayName: 'Main Street / Shop' }];
  expect(
    applyStageFilters({ orgFilter: [12], orgFilterValues: units, customFilterId: 2, customFilterName: 'Late', smartPillFilters: pills }),
  ).toEqual({
    status: [],
    unit: [{ id: '30', name: 'Main Street / Shop' }],
    custom: [{ id: '2', name: 'Late' }],
    pills: ['missing', 'unapproved'],
  });
});
