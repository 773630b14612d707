import { Filters } from '@vandrel/framework/filters';
import { employeeFilterTypes } from '@vandrel/time/codes';
import { expect, test } from 'vitest';
import {
  filtersFrom,
  type SummaryFilterValues,
  stageFiltersOf,
  summaryFilters,
  summaryPeopleOf,
} from './summary-filters';

const choice = (id: string) => [{ id, name: 'One' }];

test('The request contains the selected filters and says which of them apply', () => {
  const requestFor = (values: Partial<SummaryFilterValues>) => {
    const filters = new Filters(summaryFilters(() => ({ from: '2026-03-01', to: '2026-03-07' })));
    filters.edit(values);
    filters.apply();
    return summaryPeopleOf(filters.applied);
  };
  const { EMPLOYEESTATUS, EMPLOYEESWITHMISSINGPUNCHES, HOMEORG, CUSTOMFILTER, UNSPECIFIED } =
    employeeFilterTypes;
  const nothing = {
    EmployeeCustomFilterId: 0,
    SelectedOrgFilterIds: [],
    SelectedEmployeeStatusFilterIds: [],
    IncludedEmployeesUserIds: [],
  };
  expect(requestFor({})).toEqual({
    ...nothing,
    EmployeeFilterTypes: [EMPLOYEESTATUS],
    SelectedEmployeeStatusFilterIds: [1],
  });
  expect(requestFor({ status: [] })).toEqual({ ...nothing, EmployeeFilterTypes: [UNSPECIFIED] });
  expect(
    requestFor({
      status: [],
      unit: choice('111'),
      custom: choice('2'),
      employee: choice('7'),
      attention: ['missing'],
    }),
  ).toEqual({
    EmployeeFilterTypes: [EMPLOYEESWITHMISSINGPUNCHES, HOMEORG, CUSTOMFILTER],
    EmployeeCustomFilterId: 2,
    SelectedOrgFilterIds: [111],
    SelectedEmployeeStatusFilterIds: [],
    IncludedEmployeesUserIds: [7],
  });
});

test('Filters from other screens are applied in any of their formats', () => {
  expect(
    filtersFrom({ employeeStatusFilter: '1,x,3,4', orgFilter: [12], customFilterId: 2 }),
  ).toEqual({
    status: ['active', 'terminated'],
    unit: [{ id: '12', name: '12' }],
    custom: [],
  });
  const pills = { missingPunchesPillOn: true, exceptionsPillOn: false, unapprovedPillOn: true };
  const units = [{ id: '10_20_30', displayName: 'Main Street / Shop' }];
  expect(
    filtersFrom({
      orgFilter: [12],
      orgFilterValues: units,
      customFilterId: 2,
      customFilterName: 'Late',
      smartPillFilters: pills,
    }),
  ).toEqual({
    status: [],
    unit: [{ id: '30', name: 'Main Street / Shop' }],
    custom: [{ id: '2', name: 'Late' }],
    attention: ['missing', 'unapproved'],
  });
});

test('Filters that are passed to another screen stay the same there', () => {
  const values: Partial<SummaryFilterValues> = {
    status: ['onLeave'],
    unit: choice('12'),
    custom: choice('3'),
    employee: choice('7'),
    attention: ['exceptions', 'unapproved'],
  };
  const others = { time: [], own: [], manager: [] };
  expect(filtersFrom(stageFiltersOf({ ...values, ...others } as never))).toEqual(values);
});
