import { type FilterValues, options } from '@vandrel/framework/filters';
import { employeeFilterTypes } from '@vandrel/time/codes';
import type { SummaryPeople } from '@vandrel/time/operations';
import type { Days } from './sources';
import type { Key } from './texts/en';
import { employeeFilter, timeFilters } from './time-filters';

const own = 'vandrel.app.time.cards.pill';

/** One press each: what an administrator looks for on payday. */
export const pillTexts = {
  missing: `${own}.missing`,
  exceptions: `${own}.exceptions`,
  unapproved: `${own}.unapproved`,
} as const satisfies Record<string, Key>;
export type Pill = keyof typeof pillTexts;

/** By what the summary of time cards is narrowed. People are chosen from those of its period. */
export const summaryFilters = (period: () => Days) => ({
  status: timeFilters.EMPLOYEE_STATUS,
  unit: timeFilters.ORG,
  custom: timeFilters.CUSTOMFILTER,
  employee: employeeFilter(period),
  pills: options(pillTexts),
});
export type SummaryFilters = ReturnType<typeof summaryFilters>;
export type SummaryFilterValues = FilterValues<SummaryFilters>;

const numbers = (choices: readonly { id: string }[]) => choices.map(({ id }) => Number(id));

/** How the service is asked for it. */
export function peopleAsked({ status, unit, custom, employee, pills }: SummaryFilterValues): SummaryPeople {
  const types = [
    pills.includes('missing') && employeeFilterTypes.EMPLOYEESWITHMISSINGPUNCHES,
    pills.includes('exceptions') && employeeFilterTypes.EMPLOYEESWITHEXCEPTIONS,
    pills.includes('unapproved') && employeeFilterTypes.UNAPPROVED,
    unit.length > 0 && employeeFilterTypes.HOMEORG,
    custom.length > 0 && employeeFilterTypes.CUSTOMFILTER,
    status.length > 0 && employeeFilterTypes.EMPLOYEESTATUS,
  ].filter((type) => type !== false);
  return {
    EmployeeFilterTypes: types.length > 0 ? types : [employeeFilterTypes.UNSPECIFIED],
    EmployeeCustomFilterId: numbers(custom)[0] ?? 0,
    SelectedOrgFilterIds: numbers(unit),
    SelectedEmployeeStatusFilterIds: status.map(Number) as SummaryPeople['SelectedEmployeeStatusFilterIds'][number][],
    IncludedEmployeesUserIds: numbers(employee),
  };
}

/** What a host hands over, and other screens of time cards. */
export interface StageFilters {
  /** Codes, also as "1,2". */
  employeeStatusFilter?: readonly number[] | string;
  customFilterName?: string;
  customFilterId?: number;
  orgFilter?: readonly number[];
  /** The same with their names. */
  orgFilterValues?: readonly { id: string; displayName: string }[];
  smartPillFilters?: { missingPunchesPillOn: boolean; exceptionsPillOn: boolean; unapprovedPillOn: boolean };
}

/** Some know a unit by all that it stands in: "10_20_30" is 30. */
const unitIn = (path: string) => path.slice(path.lastIndexOf('_') + 1);

export function applyStageFilters(stage: StageFilters): Partial<SummaryFilterValues> {
  const { employeeStatusFilter = [], customFilterId, customFilterName, orgFilter = [], orgFilterValues = [], smartPillFilters } = stage;
  const codes = typeof employeeStatusFilter === 'string' ? employeeStatusFilter.split(',').map(Number) : employeeStatusFilter;
  const { texts } = timeFilters.EMPLOYEE_STATUS as { texts: object };
  const units = orgFilterValues.length > 0 ? orgFilterValues : orgFilter.map((id) => ({ id: `${id}`, displayName: `${id}` }));
  return {
    status: codes.map(String).filter((code) => Object.hasOwn(texts, code)) as SummaryFilterValues['status'],
    unit: units.map(({ id, displayName }) => ({ id: unitIn(id), name: displayName })),
    custom: customFilterId && customFilterName ? [{ id: `${customFilterId}`, name: customFilterName }] : [],
    ...(smartPillFilters && {
      pills: [
        ...(smartPillFilters.missingPunchesPillOn ? (['missing'] as const) : []),
        ...(smartPillFilters.exceptionsPillOn ? (['exceptions'] as const) : []),
        ...(smartPillFilters.unapprovedPillOn ? (['unapproved'] as const) : []),
      ],
    }),
  };
}
