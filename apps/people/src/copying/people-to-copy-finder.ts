import { standardFormatName } from '@vandrel/core/person-name';
import { asSearchText } from '@vandrel/core/search-text';
import { logAndSwallow } from '@vandrel/framework/errors';
import type { PickedPerson } from '@vandrel/framework/kit/person-picker';
import { observed } from '@vandrel/framework/observed';
import { peopleOf } from '@vandrel/people/client';
import { copyService, MAX_COPY_WORKERS_SELECTIONS, type PersonToCopy } from '@vandrel/people/copying';
import { nameOf } from '@vandrel/people/person';
import { formerStatusTypes, hasLeft } from '../adding/namesakes';

const workersFilter = {
  employmentStatuses: ['ACTIVE', 'INACTIVE', 'PENDING_EMPLOYMENT', ...formerStatusTypes],
  employmentTypes: ['EMPLOYEE', 'INDEPENDENT_CONTRACTOR'],
  includeCompanyContractors: false,
};
const twoMinutes = 120_000;

/** Those among them who have left a company, also since they were chosen. */
export async function formerAmong(people: readonly PickedPerson[], caid: string): Promise<readonly PickedPerson[]> {
  const filters = { workersFilter: { ...workersFilter, employmentStatuses: formerStatusTypes } };
  const { partyList = [] } = await copyService.search({}, { caids: [caid], filters, searchText: '', largeClientSize: 100_000 });
  const gone = new Set(partyList.map(({ weid }) => weid));
  return people.filter(({ id }) => gone.has(id));
}

/** Those whose namesake works in the other company, also since a colleague has copied them there. */
export async function peopleWithNamesakesIn(people: readonly PickedPerson[], caid: string): Promise<readonly PickedPerson[]> {
  const there = await peopleOf([{ caid, displayId: '' }]).catch(logAndSwallow('Nobody can tell who is there already.'));
  const names = new Set(
    there?.filter((one) => !hasLeft(one)).map((one) => asSearchText(nameOf(one.names, { order: 'last', preferred: false }))),
  );
  return people.filter(({ name }) => names.has(asSearchText(name)));
}

interface Found {
  isTooLarge: boolean;
  people: readonly PickedPerson[];
}

/** Whom a company has to copy. Everybody is asked for at most once in two minutes, and a search each time. */
export class PeopleToCopyFinder {
  /** There are too many to list without a search, or with this one. */
  isTooLarge = false;
  /** Once they are as many as a copy takes, nobody else can be ticked. */
  chosen: ReadonlySet<string> = new Set();
  private all: { caid: string; at: number; found: Promise<Found> } | undefined = undefined;

  constructor() {
    observed(this);
  }

  async find(caid: string, typed: string): Promise<readonly PickedPerson[]> {
    const searchText = typed.trim();
    const { people, isTooLarge } = await (searchText ? this.ask(caid, searchText) : this.askForAll(caid));
    this.isTooLarge = isTooLarge;
    return people;
  }

  private askForAll(caid: string): Promise<Found> {
    const { all } = this;
    if (all?.caid === caid && Date.now() - all.at < twoMinutes) return all.found;
    const found = this.ask(caid, '');
    this.all = { caid, at: Date.now(), found };
    found.catch(() => {
      this.all = undefined;
    });
    return found;
  }

  private async ask(caid: string, searchText: string): Promise<Found> {
    const largeClientSize = MAX_COPY_WORKERS_SELECTIONS;
    const question = { caids: [caid], filters: { workersFilter }, searchText, largeClientSize };
    const { largeClient = false, partyList = [] } = await copyService.search({}, question);
    return { isTooLarge: largeClient && partyList.length === 0, people: partyList.map(this.pickedOf) };
  }

  get isFull(): boolean {
    return this.chosen.size >= MAX_COPY_WORKERS_SELECTIONS;
  }

  private readonly pickedOf = ({ weid, directoryStyleName, employeeId, workerImgGuid }: PersonToCopy): PickedPerson => {
    const isDisabled = () => this.isFull && !this.chosen.has(weid);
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
