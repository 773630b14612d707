import { type Choice, type FilterValues, optionsFilter } from '@vandrel/framework/filters';
import { timeFilters } from '@vandrel/time/filters';
import type { TimeOffFilter } from '@vandrel/time/time-off';
import { requestStatusIds, timeOffStatuses } from '@vandrel/time/time-off-status';
import type { CalendarFilter } from './month-days';

const {
  TIMEOFF_REQUEST_STATUS,
  TIMEOFF_TYPE,
  NESTED_ORG,
  JOB_COSTING,
  LABOR_DISTRIBUTION,
  CUSTOMFILTER,
} = timeFilters;

/** The calendar has only two statuses: approved and requested. */
export const calendarFilters = {
  status: optionsFilter(
    { Approved: timeOffStatuses.Approved.text, Requested: timeOffStatuses.Requested.text },
    [],
    TIMEOFF_REQUEST_STATUS.text,
  ),
  unit: NESTED_ORG,
  type: TIMEOFF_TYPE,
  custom: CUSTOMFILTER,
};
export const requestFilters = {
  status: TIMEOFF_REQUEST_STATUS,
  type: TIMEOFF_TYPE,
  unit: NESTED_ORG,
  job: JOB_COSTING,
  distribution: LABOR_DISTRIBUTION,
  custom: CUSTOMFILTER,
};

const idsOf = (choices: readonly Choice[]) => choices.map(({ id }) => Number(id));
const statusIds = (names: readonly (keyof typeof requestStatusIds)[]) =>
  names.map((name) => requestStatusIds[name]);

export const calendarFilterOf = ({
  status,
  unit,
  type,
  custom,
}: FilterValues<typeof calendarFilters>): NonNullable<CalendarFilter> => ({
  SelectedRequestStatusIDs: statusIds(status),
  SelectedOrganizationIDs: idsOf(unit),
  SelectedTimeOffTypeIDs: idsOf(type),
  selectedCustomFilterID: idsOf(custom)[0] ?? 0,
});

type RequestFilter = TimeOffFilter & { SelectedCustomFilterID?: number };

/** Returns the filter for the service, or `undefined` if no filter is set. */
export function requestFilterOf(
  values: FilterValues<typeof requestFilters>,
): RequestFilter | undefined {
  const { status, type, custom } = values;
  const units = idsOf([...values.unit, ...values.job, ...values.distribution]);
  const [customId] = idsOf(custom);
  const filter: RequestFilter = {
    ...(status.length > 0 && { SelectedRequestStatusIDs: statusIds(status) }),
    ...(type.length > 0 && { SelectedTimeOffTypeIDs: idsOf(type) }),
    ...(units.length > 0 && { SelectedOrganizationIDs: units }),
    ...(customId !== undefined && { SelectedCustomFilterID: customId }),
  };
  return Object.keys(filter).length > 0 ? filter : undefined;
}
