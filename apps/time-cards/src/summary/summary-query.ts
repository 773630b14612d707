import type { DayRange } from '@vandrel/core/day';
import { endOf, startOf } from '@vandrel/time/clock';
import type { SummaryPeople, SummaryRange } from '@vandrel/time/operations';

export const rangeOf = ({ from, to }: DayRange): SummaryRange => ({
  FromDate: startOf(from),
  ToDate: endOf(to),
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
