import { lastNameFirst } from '@vandrel/core/person-name';
import { optionsFilter } from '@vandrel/framework/filters';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { list } from '@vandrel/framework/list';
import { timeAccount } from '@vandrel/time/account';
import { displayDuration } from '@vandrel/time/clock';
import { measuredTransactions } from '@vandrel/time/codes';
import type { StatusBoardPerson } from '@vandrel/time/operations';
import { nameWithNumber, type TimePerson } from '@vandrel/time/records';
import { measureStep } from '@vandrel/time/step';
import { observable } from 'mobx';
import type { BoardSettings } from './board-settings';
import { oneOf, orderOfPeople } from './clauses';
import { statuses, statusIdOf, textsOf } from './codes';
import { Overtime } from './overtime';
import { peopleFilterOf, peopleFilters } from './people-filter';
import { punchTimeFormatter } from './punch-time-formatter';
import type { Key } from './texts/en';

const header =
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.header';
const transaction = measuredTransactions.ADMIN_HUB_LOAD_STATUS_BOARD;
const measureName = 'Load [TimeApp AdminHubStatusBoard]';
const tags = ['admin', 'hub', 'board', 'load'];

const allFilters = {
  status: optionsFilter(
    textsOf(statuses),
    [],
    'vandrel.app.time.admin.statusBoard.filter.status' satisfies Key,
  ),
  ...peopleFilters,
};

export const pageSizes = [25, 50, 100];
export const employeeColumn = {
  text: `${header}.employee.label`,
  value: nameWithNumber,
  draw: ({ row: { LastName, FirstName, EmpIdentifier } }: { row: TimePerson }) => (
    <span className="qel-list-name">
      {lastNameFirst(LastName, FirstName)} <small>{EmpIdentifier}</small>
    </span>
  ),
  sort: 'asc',
  search: true,
} as const;

/**
 * The list of employees with their status. The service does the search, sorting, filtering and
 * paging.
 */
export function peopleList({ preference, hasAllFilters, hasWeekProgress }: BoardSettings) {
  const timeOf = punchTimeFormatter(preference);
  /** Some versions of the service don't send the hours of the week. The column is then hidden. */
  const hasWeeklyHours = observable.box(true);
  return list<StatusBoardPerson>()({
    key: ({ UserID }) => `${UserID}`,
    async load(company, { page, size, sort, search, filters }) {
      const { status, ...people } = filters;
      const query = {
        skip: (page - 1) * size,
        top: size,
        orderby: orderOfPeople(sort),
        filter: oneOf('StatusType', statuses, status),
      };
      const params = { UserSearchString: search, ...peopleFilterOf(people) };
      const result = await measureStep(measureName, transaction, tags, () =>
        timeAccount(company).page('ADMIN.HUB.GET_EMPLOYEE_STATUS_LIST', params, {
          transaction,
          query,
        }),
      );
      const { rows } = result;
      hasWeeklyHours.set(
        rows.length === 0 || rows.some(({ WeeklySecs }) => WeeklySecs !== undefined),
      );
      return result;
    },
    columns: {
      employee: employeeColumn,
      note: { text: `${header}.note.label`, value: ({ Note }) => Note, phone: false },
      datetime: {
        text: `${header}.dateTime.label`,
        value: ({ TransactionDateTime: at }) => at && timeOf(at),
        sort: 'desc',
      },
      status: {
        text: `${header}.status.label`,
        value: ({ StatusType }) => statusIdOf(StatusType),
        draw: PersonStatus,
        sort: 'asc',
      },
      weeklyHours: {
        text: `${header}.weeklyHours.label`,
        value: ({ WeeklySecs }) => displayDuration(WeeklySecs, preference),
        align: 'end',
        phone: false,
        get hidden() {
          return !hasWeekProgress || !hasWeeklyHours.get();
        },
      },
      approachingOvertime: {
        text: `${header}.approachingOvertime.label`,
        value: ({ WeeklySecs }) => WeeklySecs,
        draw: ({ row }) => <Overtime row={row} preference={preference} />,
        sort: 'desc',
        get hidden() {
          return !hasWeekProgress || !hasWeeklyHours.get();
        },
      },
    },
    sortedBy: 'employee',
    // Filters that are missing here aren't applied.
    filters: hasAllFilters ? allFilters : ({ status: allFilters.status } as typeof allFilters),
    size: pageSizes[0],
    sizes: pageSizes,
    staysWhenSorted: true,
    remember: 'time.statusBoard.people',
  });
}

export type PeopleList = ReturnType<typeof peopleList>;

export function PersonStatus({
  row: { StatusType },
}: {
  row: Pick<StatusBoardPerson, 'StatusType'>;
}) {
  const status = statusIdOf(StatusType);
  return (
    status && <QelStatusIndicator statusType={statuses[status].look} text={statuses[status].text} />
  );
}
