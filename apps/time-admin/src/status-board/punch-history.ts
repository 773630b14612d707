import { addDays, today } from '@vandrel/core/day';
import { loadedOptionsFilter, optionsFilter } from '@vandrel/framework/filters';
import { list } from '@vandrel/framework/list';
import { translator } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { timeAccount } from '@vandrel/time/account';
import { dayStartWallClock } from '@vandrel/time/clock';
import { measuredTransactions } from '@vandrel/time/codes';
import type { LoggedPunch } from '@vandrel/time/operations';
import { measureStep } from '@vandrel/time/step';
import { runInAction } from 'mobx';
import type { BoardSettings } from './board-settings';
import { oneOf, orderOfPunches } from './clauses';
import { filterablePunchTypes, punchTypeText, sourceTexts, textsOf } from './codes';
import { peopleFilterOf, peopleFilters } from './people-filter';
import { employeeColumn, pageSizes } from './people-list';
import { punchTimeFormatter } from './punch-time-formatter';
import { loadSources, punchSourceFilterOf } from './sources';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.admin.statusBoard';
const header =
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.header';
const transaction = measuredTransactions.ADMIN_HUB_LOAD_PUNCH_LOG;
const measureName = 'Load [TimeApp AdminHubPunchLog]';
const tags = ['admin', 'load', 'punch log'];

const allFilters = {
  punchTypes: optionsFilter(
    textsOf(filterablePunchTypes),
    [],
    `${textPrefix}.filter.punchType` satisfies Key,
  ),
  sources: loadedOptionsFilter(
    (company) => loadSources(timeAccount(company)),
    [],
    `${textPrefix}.filter.source` satisfies Key,
  ),
  ...peopleFilters,
};

const textOf = translator<Key>();
const textIfKnown = (key: Key | undefined) => key && textOf(key);

/** A punch, with its position among all punches that match the filters. */
type ListedPunch = LoggedPunch & { position: number };

/** The list of punches of the last seven days. */
export class PunchHistory {
  /** True if there are more punches than the service can list. */
  exceedsThreshold = false;
  readonly list;

  constructor({ preference, hasAllFilters }: BoardSettings) {
    const timeOf = punchTimeFormatter(preference);
    this.list = list<ListedPunch>()({
      // The position is part of the key. Some employees have no number, and an employee may punch
      // twice within a minute.
      key: (punch) =>
        [
          punch.EmpIdentifier,
          punch.LastName,
          punch.FirstName,
          punch.TransactionDateTime,
          punch.TransactionTypeValue,
          punch.position,
        ].join(' '),
      load: async (company, { page, size, sort, search, filters }) => {
        const { punchTypes, sources, ...people } = filters;
        const query = {
          skip: (page - 1) * size,
          top: size,
          orderby: orderOfPunches(sort),
          filter: oneOf('TransactionTypeValue', filterablePunchTypes, punchTypes),
        };
        const day = today();
        const params = {
          UserSearchString: search,
          fromDate: dayStartWallClock(addDays(day, -7)),
          toDate: dayStartWallClock(day),
          ...(hasAllFilters && { ...peopleFilterOf(people), ...punchSourceFilterOf(sources) }),
        };
        const { rows, total } = await measureStep(measureName, transaction, tags, () =>
          timeAccount(company).page('ADMIN.HUB.GET_PUNCH_LOG', params, { transaction, query }),
        );
        // If there are too many punches to list, the first row says so.
        const exceedsThreshold = rows[0]?.ExceedsThreshold ?? false;
        runInAction(() => {
          this.exceedsThreshold = exceedsThreshold;
          if (exceedsThreshold) this.clearTypeFilter();
        });
        if (exceedsThreshold) return { rows: [], total: 0 };
        const listed = rows.map((punch, index) => ({ ...punch, position: query.skip + index }));
        return { rows: listed, total };
      },
      columns: {
        employee: employeeColumn,
        datetime: {
          text: `${header}.dateTime.label`,
          value: ({ TransactionDateTime }) => timeOf(TransactionDateTime),
          sort: 'desc',
        },
        transaction: {
          text: `${header}.transactionType.label`,
          value: ({ TransactionTypeValue }) => textIfKnown(punchTypeText(TransactionTypeValue)),
        },
        source: {
          text: `${header}.source.label`,
          value: ({ TransactionSourceValue, TerminalName }) =>
            [textIfKnown(sourceTexts[TransactionSourceValue ?? -1]), TerminalName]
              .filter(Boolean)
              .join(' – '),
        },
      },
      sortedBy: 'datetime',
      // Filters that are missing here aren't applied.
      filters: hasAllFilters
        ? allFilters
        : ({ punchTypes: allFilters.punchTypes } as typeof allFilters),
      size: pageSizes[0],
      sizes: pageSizes,
      staysWhenSorted: true,
      remember: 'time.statusBoard.punches',
    });
    observed(this);
  }

  /**
   * Clears the filter by type, as even these types have too many punches. The user can then try
   * another filter.
   */
  private clearTypeFilter() {
    this.list.filters.edit({ punchTypes: [] });
    this.list.filters.apply('punchTypes');
  }
}
