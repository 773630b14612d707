import { options } from '@vandrel/framework/filters';
import { whileSeen } from '@vandrel/framework/fresh-load';
import { list } from '@vandrel/framework/list';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { PEOPLE } from '@vandrel/people/adding';
import { type FoundPerson, peopleSearch } from '@vandrel/people/search';
import { runInAction } from 'mobx';
import { type Kind, questionOf } from './people-question';
import type { Key } from './texts/en';
import { WorkerName, workerName } from './worker-name';

/** Others add people, too. */
const refreshAfter = 8_000;

/** Whom a new client has added so far. */
export class Workers {
  /** Whatever somebody looks for: once there is anybody, the client can go on. */
  hasAny = false;
  isTooLarge = false;
  readonly people = list<FoundPerson>()({
    key: ({ worker }) => worker?.weid ?? '',
    load: ({ caid }, { search, filters }) => this.find(caid, filters.kind, search),
    columns: {
      name: { text: 'setup.workers.name', value: workerName, draw: WorkerName, sort: 'asc', search: true },
    },
    filters: {
      kind: options<Kind>(
        { EMPLOYEE: 'setup.workers.employees' satisfies Key, CONTRACTOR: 'setup.workers.contractors' satisfies Key },
        [],
        'setup.workers.kind' satisfies Key,
      ),
    },
    sorted: 'name',
    size: 10,
    follows: PEOPLE,
    onChange: (changed) => whileSeen(changed, refreshAfter),
  });

  constructor() {
    observed(this);
  }
  connect(place: Place) {
    return this.people.connect(place);
  }

  private async find(caid: string, kinds: readonly Kind[], search: string): Promise<FoundPerson[]> {
    const { partyList = [], largeClient = false } = await peopleSearch.find({}, questionOf(caid, kinds, search));
    const found = largeClient ? [] : partyList;
    runInAction(() => {
      this.isTooLarge = largeClient;
      this.hasAny ||= largeClient || found.length > 0;
    });
    return found;
  }
}
