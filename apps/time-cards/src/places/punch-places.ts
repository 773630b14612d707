import { addDays, type DayRange, daysBetween } from '@vandrel/core/day';
import { lastNameFirst } from '@vandrel/core/person-name';
import { Filters, type FilterValues } from '@vandrel/framework/filters';
import { observed } from '@vandrel/framework/observed';
import { type Page, Pages } from '@vandrel/framework/pages';
import type { TimeAccount } from '@vandrel/time/account';
import { dayEndWallClock, dayStartWallClock } from '@vandrel/time/clock';
import { employmentStatuses, punchTypes } from '@vandrel/time/codes';
import { dateRangeFilter, employeeFilter, personMatcher, timeFilters } from '@vandrel/time/filters';
import type { GeoPunchLocation } from '@vandrel/time/places';
import type { TimePerson, UserId } from '@vandrel/time/records';
import { reaction } from 'mobx';

/**
 * The longest range that can be chosen, in days. Of a longer range, only the last days are shown.
 */
const maxDays = 32;
const shortened = ({ from, to }: DayRange): DayRange => ({
  from: daysBetween(from, to) < maxDays ? from : addDays(to, 1 - maxDays),
  to,
});

const placesFilters = (shown: DayRange) => ({
  status: timeFilters.EMPLOYEE_STATUS,
  days: dateRangeFilter(shown),
  punch: timeFilters.PUNCH_TYPE,
  employee: employeeFilter(() => shown),
  unit: timeFilters.ORG,
  custom: timeFilters.CUSTOMFILTER,
});
type PlacesFilters = ReturnType<typeof placesFilters>;
type PlacesFilterValues = FilterValues<PlacesFilters>;

export const pageSize = 200;
const punchTypeCodes = {
  clockIn: punchTypes.CLOCK_IN,
  clockOut: punchTypes.CLOCK_OUT,
  beginMeal: punchTypes.BEGIN_MEAL,
  endMeal: punchTypes.END_MEAL,
  beginBreak: punchTypes.BEGIN_BREAK,
  endBreak: punchTypes.END_BREAK,
  transfer: punchTypes.TRANSFER,
} as const;

/**
 * Loads page by page where employees have punched. Each change of the filters starts with new
 * pages, so that late responses can't mix with them.
 */
export class PunchPlaces {
  readonly filters: Filters<PlacesFilters>;
  pages: Pages<GeoPunchLocation>;

  constructor(
    private readonly account: TimeAccount,
    shown: DayRange,
    person?: TimePerson,
  ) {
    this.filters = new Filters(placesFilters(shortened(shown)));
    if (person) {
      this.filters.edit({
        status: [],
        employee: [
          { id: `${person.UserID}`, name: lastNameFirst(person.LastName, person.FirstName) },
        ],
      });
      this.filters.apply();
    }
    this.pages = this.pagesOf(this.filters.applied);
    observed(this);
  }

  connect() {
    return [reaction(() => this.filters.applied, this.startAgain), () => this.pages.end()];
  }

  private startAgain(filters: PlacesFilterValues) {
    this.pages.end();
    this.pages = this.pagesOf(filters);
  }

  private pagesOf(filters: PlacesFilterValues): Pages<GeoPunchLocation> {
    const { account } = this;
    const { days, punch, custom } = filters;
    const loadedIds = new Set<number>();
    let userIds: readonly UserId[] | undefined;
    let lastId = 0;
    return new Pages(async ({ page }): Promise<Page<GeoPunchLocation>> => {
      userIds ??= await readUserIds(account, filters);
      // The service treats an empty list as all employees, so no request is sent.
      if (userIds.length === 0 && hasPeopleFilter(filters))
        return { rows: [], total: 0, hasMore: false };
      const { Punches, MoreDataExist, TotalPunches } = await account.call(
        'ADMIN.TIMECARD.GET_PUNCH_LOCATIONS_BY_DATE',
        {
          fromDate: dayStartWallClock(days.from),
          toDate: dayEndWallClock(days.to),
          transactionTypes: punch.map((id) => punchTypeCodes[id]),
          userIds,
          filterId: Number(custom[0]?.id ?? 0),
          maxPunchRecords: pageSize,
          refTimeSlicePreID: lastId,
        },
      );
      // Punches without an id can't be recognized, so only those of the first page are shown.
      const rows = (Punches ?? []).filter(({ TimeSlicePreID: id }) =>
        id ? !loadedIds.has(id) : page === 0,
      );
      for (const { TimeSlicePreID } of rows) loadedIds.add(TimeSlicePreID);
      const nextId = rows.findLast(({ TimeSlicePreID }) => TimeSlicePreID !== 0)?.TimeSlicePreID;
      lastId = nextId ?? lastId;
      // Without a new position to continue from, the service would send the same page again.
      return { rows, total: TotalPunches, hasMore: Boolean(MoreDataExist && nextId) };
    });
  }
}

const hasPeopleFilter = ({ status, unit, employee }: PlacesFilterValues) =>
  status.length + unit.length + employee.length > 0;

async function readUserIds(
  account: TimeAccount,
  filters: PlacesFilterValues,
): Promise<readonly UserId[]> {
  if (!hasPeopleFilter(filters)) return [];
  const { days, custom, status } = filters;
  const range = {
    fromDate: dayStartWallClock(days.from),
    toDate: dayEndWallClock(days.to),
    filterID: Number(custom[0]?.id ?? 0),
  };
  const { Employees = [] } = await account.call(
    'ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST',
    range,
  );
  const people = Employees.filter(personMatcher(filters));
  // `personMatcher` counts inactive employees as on leave. Here, a status filter leaves them out.
  const withoutInactive = people.filter(({ Status }) => Status !== employmentStatuses.INACTIVE);
  return (status.length === 0 ? people : withoutInactive).map(({ UserID }) => UserID);
}
