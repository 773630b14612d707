import { standardFormatName } from '@vandrel/core/person-name';
import { asSearchText } from '@vandrel/core/search-text';
import { isRefusal } from '@vandrel/framework/errors';
import type { PickedPerson } from '@vandrel/framework/kit/person-picker';
import { observed } from '@vandrel/framework/observed';
import { loadPeople } from '@vandrel/people/client';
import {
  copyService,
  MAX_COPY_WORKERS_SELECTIONS,
  type PersonToCopy,
} from '@vandrel/people/copying';
import { nameOf } from '@vandrel/people/person';
import { formerStatusTypes, hasLeft } from '../adding/namesakes';

const workersFilter = {
  employmentStatuses: ['ACTIVE', 'INACTIVE', 'PENDING_EMPLOYMENT', ...formerStatusTypes],
  employmentTypes: ['EMPLOYEE', 'INDEPENDENT_CONTRACTOR'],
  includeCompanyContractors: false,
};
const twoMinutesMs = 120_000;

/** Returns the people who have left the company. Some may have left after they were chosen. */
export async function formerAmong(
  people: readonly PickedPerson[],
  caid: string,
): Promise<readonly PickedPerson[]> {
  const filters = { workersFilter: { ...workersFilter, employmentStatuses: formerStatusTypes } };
  const { partyList = [] } = await copyService.search(
    {},
    { caids: [caid], filters, searchText: '', largeClientSize: 100_000 },
  );
  const formerIds = new Set(partyList.map(({ weid }) => weid));
  return people.filter(({ id }) => formerIds.has(id));
}

/**
 * Returns the people whose name also exists among the current workers of the other company. A
 * colleague may have just copied them there.
 */
export async function loadPeopleWithNamesakes(
  people: readonly PickedPerson[],
  caid: string,
): Promise<readonly PickedPerson[]> {
  // The user may be allowed to copy people there, but not to see who is there already.
  const peopleThere = await loadPeople([{ caid, displayId: '' }]).catch((error) =>
    isRefusal(error) ? [] : Promise.reject(error),
  );
  const currentWorkers = peopleThere.filter((one) => !hasLeft(one));
  const names = currentWorkers.map((one) => nameOf(one.names, { order: 'last', preferred: false }));
  const searchNames = new Set(names.map(asSearchText));
  return people.filter(({ name }) => searchNames.has(asSearchText(name)));
}

interface FoundPeople {
  isTooLarge: boolean;
  people: readonly PickedPerson[];
}

/** Finds people to copy. The complete list is cached for two minutes. Searches aren't cached. */
export class PeopleToCopyFinder {
  /**
   * True if there are too many people to list, so that the user has to search or to refine the
   * search.
   */
  isTooLarge = false;
  /**
   * The ids of the chosen people. Once the maximum for a job is reached, the user can't choose any
   * more.
   */
  chosenIds: ReadonlySet<string> = new Set();
  private cachedList: { caid: string; at: number; found: Promise<FoundPeople> } | undefined =
    undefined;

  constructor() {
    observed(this);
  }

  async find(caid: string, typed: string): Promise<readonly PickedPerson[]> {
    const searchText = typed.trim();
    const searching = searchText ? this.search(caid, searchText) : this.loadAll(caid);
    const { people, isTooLarge } = await searching;
    this.isTooLarge = isTooLarge;
    return people;
  }

  private loadAll(caid: string): Promise<FoundPeople> {
    const { cachedList } = this;
    if (cachedList?.caid === caid && Date.now() - cachedList.at < twoMinutesMs)
      return cachedList.found;
    const found = this.search(caid, '');
    this.cachedList = { caid, at: Date.now(), found };
    found.catch(() => {
      this.cachedList = undefined;
    });
    return found;
  }

  private async search(caid: string, searchText: string): Promise<FoundPeople> {
    const largeClientSize = MAX_COPY_WORKERS_SELECTIONS;
    const request = { caids: [caid], filters: { workersFilter }, searchText, largeClientSize };
    const { largeClient = false, partyList = [] } = await copyService.search({}, request);
    return {
      isTooLarge: largeClient && partyList.length === 0,
      people: partyList.map(this.pickedPersonOf),
    };
  }

  get isFull(): boolean {
    return this.chosenIds.size >= MAX_COPY_WORKERS_SELECTIONS;
  }

  private readonly pickedPersonOf = ({
    weid,
    directoryStyleName,
    employeeId,
    workerImgGuid,
  }: PersonToCopy): PickedPerson => {
    const isDisabled = () => this.isFull && !this.chosenIds.has(weid);
    return {
      id: weid,
      name: standardFormatName(directoryStyleName) || employeeId || weid,
      detail: employeeId,
      picture: workerImgGuid,
      get isDisabled() {
        return isDisabled();
      },
    };
  };
}
