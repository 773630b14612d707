import type { DayRange } from '@vandrel/core/day';
import { dayEndWallClock, dayStartWallClock } from '@vandrel/time/clock';
import type { SummaryPeople, SummaryRange } from '@vandrel/time/operations';

export const rangeOf = ({ from, to }: DayRange): SummaryRange => ({
  FromDate: dayStartWallClock(from),
  ToDate: dayEndWallClock(to),
});

/** All employees that match the filters, on every page. */
export interface SummaryQuery extends SummaryRange, SummaryPeople {
  UserSearchString: string;
}

export const everybodyFilter: SummaryPeople & { UserSearchString: string } = {
  UserSearchString: '',
  EmployeeFilterTypes: [],
  EmployeeCustomFilterId: 0,
  SelectedOrgFilterIds: [],
  SelectedEmployeeStatusFilterIds: [],
  IncludedEmployeesUserIds: [],
};
