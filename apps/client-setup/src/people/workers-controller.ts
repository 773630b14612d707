import { optionsFilter } from '@vandrel/framework/filters';
import { list } from '@vandrel/framework/list';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { repeatWhileVisible } from '@vandrel/framework/refreshing-load';
import { PEOPLE } from '@vandrel/people/adding';
import { type FoundPerson, peopleSearch } from '@vandrel/people/search';
import { runInAction } from 'mobx';
import { searchRequestOf, type WorkerKind } from './search-request';
import type { Key } from './texts/en';
import { WorkerNameCell, workerName } from './worker-name-cell';

/** How often the list reloads, in milliseconds. Colleagues add people, too. */
const refreshAfter = 8_000;

export class WorkersController {
  /**
   * True if the client has added anyone, regardless of the current search. The client can then go
   * on.
   */
  hasAny = false;
  isTooLarge = false;
  readonly people = list<FoundPerson>()({
    key: ({ worker }) => worker?.weid ?? '',
    load: ({ caid }, { search, filters }) => this.find(caid, filters.kind, search),
    columns: {
      name: {
        text: 'setup.workers.name',
        value: workerName,
        draw: WorkerNameCell,
        sort: 'asc',
        search: true,
      },
    },
    filters: {
      kind: optionsFilter<WorkerKind>(
        {
          EMPLOYEE: 'setup.workers.employees' satisfies Key,
          CONTRACTOR: 'setup.workers.contractors' satisfies Key,
        },
        [],
        'setup.workers.kind' satisfies Key,
      ),
    },
    sortedBy: 'name',
    size: 10,
    follows: PEOPLE,
    onChange: (changed) => repeatWhileVisible(changed, refreshAfter),
  });

  constructor() {
    observed(this);
  }
  connect(place: Place) {
    return this.people.connect(place);
  }

  private async find(
    caid: string,
    kinds: readonly WorkerKind[],
    search: string,
  ): Promise<FoundPerson[]> {
    const { partyList = [], largeClient = false } = await peopleSearch.find(
      {},
      searchRequestOf(caid, kinds, search),
    );
    const found = largeClient ? [] : partyList;
    runInAction(() => {
      this.isTooLarge = largeClient;
      this.hasAny ||= largeClient || found.length > 0;
    });
    return found;
  }
}
