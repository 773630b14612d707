import { addDays, type DayRange, daysBetween } from '@vandrel/core/day';
import { lastNameFirst } from '@vandrel/core/person-name';
import { Filters, type FilterValues } from '@vandrel/framework/filters';
import { observed } from '@vandrel/framework/observed';
import { type Page, Pages } from '@vandrel/framework/pages';
import type { TimeAccount } from '@vandrel/time/account';
import { endOf, startOf } from '@vandrel/time/clock';
import { employmentStatuses, punchTypes } from '@vandrel/time/codes';
import { dateRangeFilter, employeeFilter, personMatcher, timeFilters } from '@vandrel/time/filters';
import type { GeoPunchLocation } from '@vandrel/time/places';
import type { TimePerson, UserId } from '@vandrel/time/records';
import { reaction } from 'mobx';

/**
 * The longest range that can be chosen, in days. Of a longer range, only the last days are shown.
 */
const mostDays = 32;
const daysIn = ({ from, to }: DayRange): DayRange => ({
  from: daysBetween(from, to) < mostDays ? from : addDays(to, 1 - mostDays),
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
type PlacesAsked = FilterValues<PlacesFilters>;

const mostOnPage = 200;
const codes = {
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
    this.filters = new Filters(placesFilters(daysIn(shown)));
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
    return [reaction(() => this.filters.applied, this.begin), () => this.pages.end()];
  }

  private begin(asked: PlacesAsked) {
    this.pages.end();
    this.pages = this.pagesOf(asked);
  }

  private pagesOf(asked: PlacesAsked): Pages<GeoPunchLocation> {
    const { account } = this;
    const { days, punch, custom } = asked;
    const known = new Set<number>();
    let people: readonly UserId[] | undefined;
    let last = 0;
    return new Pages(async ({ page }): Promise<Page<GeoPunchLocation>> => {
      people ??= await peopleOf(account, asked);
      // The service treats an empty list as all employees, so no request is sent.
      if (people.length === 0 && isNarrowed(asked)) return { rows: [], total: 0, hasMore: false };
      const { Punches, MoreDataExist, TotalPunches } = await account.call(
        'ADMIN.TIMECARD.GET_PUNCH_LOCATIONS_BY_DATE',
        {
          fromDate: startOf(days.from),
          toDate: endOf(days.to),
          transactionTypes: punch.map((id) => codes[id]),
          userIds: people,
          filterId: Number(custom[0]?.id ?? 0),
          maxPunchRecords: mostOnPage,
          refTimeSlicePreID: last,
        },
      );
      const rows = (Punches ?? []).filter(
        ({ TimeSlicePreID: id }) => (page === 0 && !id) || (id && !known.has(id)),
      );
      for (const { TimeSlicePreID } of rows) known.add(TimeSlicePreID);
      const next = rows.findLast(({ TimeSlicePreID }) => TimeSlicePreID !== 0)?.TimeSlicePreID;
      last = next ?? last;
      // Without a new position to continue from, the service would send the same page again.
      return { rows, total: TotalPunches, hasMore: Boolean(MoreDataExist && next) };
    });
  }
}

const isNarrowed = ({ status, unit, employee }: PlacesAsked) =>
  status.length + unit.length + employee.length > 0;

async function peopleOf(account: TimeAccount, asked: PlacesAsked): Promise<readonly UserId[]> {
  if (!isNarrowed(asked)) return [];
  const { days, custom } = asked;
  const range = {
    fromDate: startOf(days.from),
    toDate: endOf(days.to),
    filterID: Number(custom[0]?.id ?? 0),
  };
  const { Employees = [] } = await account.call(
    'ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST',
    range,
  );
  return (
    Employees.filter(personMatcher(asked))
      // `personMatcher` counts inactive employees as on leave. Here, a status filter leaves them
      // out.
      .filter(({ Status }) => asked.status.length === 0 || Status !== employmentStatuses.INACTIVE)
      .map(({ UserID }) => UserID)
  );
}
