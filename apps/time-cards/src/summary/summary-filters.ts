import type { DayRange } from '@vandrel/core/day';
import { type Choice, type FilterValues, optionsFilter } from '@vandrel/framework/filters';
import { employeeFilterTypes } from '@vandrel/time/codes';
import {
  employeeFilter,
  employmentFilter,
  employmentStatusesByChoice,
  timeFilters,
} from '@vandrel/time/filters';
import type { SummaryPeople } from '@vandrel/time/operations';
import type { Key as TimeKey } from '@vandrel/time/texts';
import type { ApprovalState } from './approval-lookup';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.cards.attention';
const attention: Readonly<Record<'missing' | 'exceptions' | 'unapproved', Key>> = {
  missing: `${textPrefix}.missing`,
  exceptions: `${textPrefix}.exceptions`,
  unapproved: `${textPrefix}.unapproved`,
};

const timeData = 'vandrel.app.time.shared.filter.data';
const hasTime: Readonly<Record<'withData' | 'withoutData', TimeKey>> = {
  withData: `${timeData}.withData`,
  withoutData: `${timeData}.withoutData`,
};

const approvalsPrefix = 'vandrel.app.time.cards.approvals';
export const approvalTexts: Readonly<Record<ApprovalState, Key>> = {
  approved: `${approvalsPrefix}.approved`,
  partly: `${approvalsPrefix}.partly`,
  none: `${approvalsPrefix}.none`,
};

/**
 * The filters for the time cards of a period. The employee filter only offers those who have a time
 * card in that period.
 */
export const summaryFilters = (period: () => DayRange, isClassic = false) => ({
  status: isClassic ? employmentFilter : timeFilters.EMPLOYEE_STATUS,
  unit: timeFilters.ORG,
  custom: timeFilters.CUSTOMFILTER,
  employee: employeeFilter(period),
  /** What administrators look for before payday. */
  attention: optionsFilter(attention, [], textPrefix satisfies Key),
  time: {
    ...optionsFilter(hasTime, [], timeData satisfies TimeKey),
    opposites: Object.keys(hasTime),
  },
  /** Only one of these is active at a time. The user chooses it by clicking its count. */
  own: optionsFilter(approvalTexts, [], `${approvalsPrefix}.own` satisfies Key),
  manager: optionsFilter(approvalTexts, [], `${approvalsPrefix}.manager` satisfies Key),
});
export type SummaryFilterValues = FilterValues<ReturnType<typeof summaryFilters>>;

/**
 * Corrects filters that exclude each other: a card with missing punches always has data. The older
 * of the two filters is removed.
 */
export function filterCorrection(
  values: SummaryFilterValues,
  previousValues: SummaryFilterValues,
): Partial<SummaryFilterValues> | undefined {
  if (!values.time.includes('withoutData') || !values.attention.includes('missing'))
    return undefined;
  return previousValues.attention.includes('missing')
    ? { attention: values.attention.filter((one) => one !== 'missing') }
    : { time: [] };
}

const idsOf = (choices: readonly Choice[]) => choices.map(({ id }) => Number(id));

/** Converts the filters for the service. */
export function summaryPeopleOf({
  status,
  unit,
  custom,
  employee,
  attention,
  time,
}: SummaryFilterValues): SummaryPeople {
  const types = [
    time.includes('withData') && employeeFilterTypes.WITHDATA,
    time.includes('withoutData') && employeeFilterTypes.WITHOUTDATA,
    attention.includes('missing') && employeeFilterTypes.EMPLOYEESWITHMISSINGPUNCHES,
    attention.includes('exceptions') && employeeFilterTypes.EMPLOYEESWITHEXCEPTIONS,
    attention.includes('unapproved') && employeeFilterTypes.UNAPPROVED,
    unit.length > 0 && employeeFilterTypes.HOMEORG,
    custom.length > 0 && employeeFilterTypes.CUSTOMFILTER,
    status.length > 0 && employeeFilterTypes.EMPLOYEESTATUS,
  ].filter((type) => type !== false);
  return {
    EmployeeFilterTypes: types.length > 0 ? types : [employeeFilterTypes.UNSPECIFIED],
    EmployeeCustomFilterId: idsOf(custom)[0] ?? 0,
    SelectedOrgFilterIds: idsOf(unit),
    // For time cards, all kinds of leave have the same status.
    SelectedEmployeeStatusFilterIds: status.map((id) => employmentStatusesByChoice[id][0]),
    IncludedEmployeesUserIds: idsOf(employee),
  };
}

/** The filters as hosts and other time card screens pass them. */
export interface StageFilters {
  /** Status codes, as a list or as text such as "1,2". */
  employeeStatusFilter?: readonly number[] | string;
  customFilterName?: string;
  customFilterId?: number;
  orgFilter?: readonly number[];
  /** The same units with their names. */
  orgFilterValues?: readonly { id: string; displayName: string }[];
  employeeValues?: readonly { id: string; displayName: string }[];
  /**
   * 1: missing punches, 2: exceptions, 3: with data, 4: without data. Also as text such as "1,2".
   */
  timeCardDataFilter?: readonly number[] | string;
  smartPillFilters?: {
    missingPunchesPillOn: boolean;
    exceptionsPillOn: boolean;
    unapprovedPillOn: boolean;
  };
}

export const codesIn = (codes: readonly number[] | string = []): readonly number[] =>
  typeof codes === 'string' ? codes.split(',').map(Number) : codes;
/** Some screens send a unit with all units above it: "10_20_30" stands for unit 30. */
const unitIdIn = (path: string) => path.slice(path.lastIndexOf('_') + 1);

export function filtersFrom(stage: StageFilters): Partial<SummaryFilterValues> {
  const {
    employeeStatusFilter,
    customFilterId,
    customFilterName,
    orgFilter = [],
    orgFilterValues = [],
    smartPillFilters: pills,
  } = stage;
  const codes = codesIn(employeeStatusFilter);
  const units =
    orgFilterValues.length > 0
      ? orgFilterValues
      : orgFilter.map((id) => ({ id: `${id}`, displayName: `${id}` }));
  return {
    status: (['active', 'onLeave', 'terminated'] as const).filter((id) =>
      codes.includes(employmentStatusesByChoice[id][0]),
    ),
    unit: units.map(({ id, displayName }) => ({ id: unitIdIn(id), name: displayName })),
    custom:
      customFilterId && customFilterName
        ? [{ id: `${customFilterId}`, name: customFilterName }]
        : [],
    ...(stage.employeeValues && {
      employee: stage.employeeValues.map(({ id, displayName: name }) => ({ id, name })),
    }),
    ...(pills && {
      attention: [
        ...(pills.missingPunchesPillOn ? (['missing'] as const) : []),
        ...(pills.exceptionsPillOn ? (['exceptions'] as const) : []),
        ...(pills.unapprovedPillOn ? (['unapproved'] as const) : []),
      ],
    }),
  };
}

const displayedChoices = (choices: readonly Choice[]) =>
  choices.map(({ id, name }) => ({ id, displayName: name }));

/** Converts the filters for another screen. */
export function stageFiltersOf({
  status,
  unit,
  custom,
  employee,
  attention,
  time,
}: SummaryFilterValues): StageFilters {
  const missing = attention.includes('missing');
  const exceptions = attention.includes('exceptions');
  return {
    employeeStatusFilter: status.map((id) => employmentStatusesByChoice[id][0]),
    customFilterId: idsOf(custom)[0],
    customFilterName: custom[0]?.name,
    orgFilter: idsOf(unit),
    orgFilterValues: displayedChoices(unit),
    employeeValues: displayedChoices(employee),
    timeCardDataFilter: [
      ...(missing ? [1] : []),
      ...(exceptions ? [2] : []),
      ...(time.includes('withData') ? [3] : []),
      ...(time.includes('withoutData') ? [4] : []),
    ],
    smartPillFilters: {
      missingPunchesPillOn: missing,
      exceptionsPillOn: exceptions,
      unapprovedPillOn: attention.includes('unapproved'),
    },
  };
}
