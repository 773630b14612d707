import { addDays, today } from '@vandrel/core/day';
import { chosen, options } from '@vandrel/framework/filters';
import { list } from '@vandrel/framework/list';
import { textBy } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { timeAccount } from '@vandrel/time/account';
import { startOf } from '@vandrel/time/clock';
import { transactions } from '@vandrel/time/codes';
import type { LoggedPunch } from '@vandrel/time/operations';
import { measuredStep } from '@vandrel/time/step';
import { runInAction } from 'mobx';
import type { BoardSettings } from './board-settings';
import { oneOf, orderOfPunches } from './clauses';
import { sourceTexts, textsOf, types, typeText } from './codes';
import { peopleAsked, peopleFilters } from './people-asked';
import { employee, pageSizes } from './people-list';
import { loadSources, sourcesAsked } from './sources';
import type { Key } from './texts/en';
import { timeOfPunch } from './time-of-punch';

const own = 'vandrel.app.time.admin.statusBoard';
const header = 'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.header';
const transaction = transactions.ADMIN_HUB_LOAD_PUNCH_LOG;
const mark = 'Load [TimeApp AdminHubPunchLog]';
const tags = ['admin', 'load', 'punch log'];

const allFilters = {
  punchTypes: options(textsOf(types), [], `${own}.filter.punchType` satisfies Key),
  sources: chosen((company) => loadSources(timeAccount(company)), [], `${own}.filter.source` satisfies Key),
  ...peopleFilters,
};

const textOf = textBy<Key>();
const wordFor = (key: Key | undefined) => key && textOf(key);

/** What people have punched in the last seven days. */
export class PunchHistory {
  /** More than the service lists. */
  exceedsThreshold = false;
  readonly list;

  constructor({ preference, isFull }: BoardSettings) {
    const timeOf = timeOfPunch(preference);
    this.list = list<LoggedPunch & { at: number }>()({
      // Not everybody has a number, and a clock may have been pressed twice in a minute.
      key: ({ EmpIdentifier, LastName, FirstName, TransactionDateTime, TransactionTypeValue, at }) =>
        [EmpIdentifier, LastName, FirstName, TransactionDateTime, TransactionTypeValue, at].join(' '),
      load: async (company, { page, size, sort, search, filters }) => {
        const { punchTypes, sources, ...people } = filters;
        const query = {
          skip: (page - 1) * size,
          top: size,
          orderby: orderOfPunches(sort),
          filter: oneOf('TransactionTypeValue', types, punchTypes),
        };
        const day = today();
        const params = {
          UserSearchString: search,
          fromDate: startOf(addDays(day, -7)),
          toDate: startOf(day),
          ...(isFull && { ...peopleAsked(people), ...sourcesAsked(sources) }),
        };
        const { rows, total } = await measuredStep(mark, transaction, tags, () =>
          timeAccount(company).page('ADMIN.HUB.GET_PUNCH_LOG', params, { transaction, query }),
        );
        const isTooMuch = rows[0]?.ExceedsThreshold ?? false;
        runInAction(() => {
          this.exceedsThreshold = isTooMuch;
          if (isTooMuch) this.dropTypes();
        });
        return isTooMuch ? { rows: [], total: 0 } : { rows: rows.map((punch, at) => ({ ...punch, at: query.skip + at })), total };
      },
      columns: {
        employee,
        datetime: { text: `${header}.dateTime.label`, value: ({ TransactionDateTime }) => timeOf(TransactionDateTime), sort: 'desc' },
        transaction: {
          text: `${header}.transactionType.label`,
          value: ({ TransactionTypeValue }) => wordFor(typeText(TransactionTypeValue)),
        },
        source: {
          text: `${header}.source.label`,
          value: ({ TransactionSourceValue, TerminalName }) =>
            [wordFor(sourceTexts[TransactionSourceValue ?? -1]), TerminalName].filter(Boolean).join(' – '),
        },
      },
      sorted: 'datetime',
      // A filter that is not there narrows nothing.
      filters: isFull ? allFilters : ({ punchTypes: allFilters.punchTypes } as typeof allFilters),
      size: pageSizes[0],
      sizes: pageSizes,
      staysWhenSorted: true,
      remember: 'time.statusBoard.punches',
    });
    observed(this);
  }

  /** There are too many punches of these types, too: people start over with another filter. */
  private dropTypes() {
    this.list.filters.edit({ punchTypes: [] });
    this.list.filters.apply('punchTypes');
  }
}
