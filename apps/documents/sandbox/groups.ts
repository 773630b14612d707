import { pathTo } from '@vandrel/sandbox/units';
import type { Company, Person, World } from '@vandrel/sandbox/world';
import type { GroupType, ShareGroup } from '../src/data/records';

const workerTypes = { EMPLOYEE: 'Employees', CONTRACTOR: 'Contractors' } as const;
const employmentTypes = { HOURLY: 'Paid by the hour', SALARIED: 'Salaried' } as const;

/** The group of all. */
export const everyoneGroupId = 'ALL-WORKERS';

const offer = (names: Readonly<Record<string, string>>): ShareGroup[] =>
  Object.entries(names).map(([id, displayName]) => ({ id, displayName }));

/** By what a company chooses whom something is for. Its places and positions are those that it has set up. */
export class Groups {
  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {}

  private get places() {
    return this.world.book('company', this.company).places;
  }

  get offered(): Record<GroupType, ShareGroup[]> {
    const { organizations, locations, positions } = this.places;
    return {
      organizations: organizations.map(({ primaryId, fullName }) => ({ id: primaryId.entityKey, displayName: fullName })),
      locations: locations.map(({ primaryId, locationName }) => ({ id: primaryId.entityKey, displayName: locationName })),
      positions: positions.map(({ primaryId, name }) => ({ id: primaryId.entityKey, displayName: name })),
      workerTypes: offer(workerTypes),
      employmentTypes: offer(employmentTypes),
    };
  }

  has = (id: string): boolean =>
    id === everyoneGroupId || Object.values(this.offered).some((groups) => groups.some((group) => group.id === id));

  /** As things are now: who changes places changes groups. */
  groupIdsOf(person: Person): Set<string> {
    const location = this.places.locationOf(person);
    const { type } = person.pay;
    return new Set([
      everyoneGroupId,
      ...pathTo(person.unit).map(({ id }) => `${id}`),
      ...(location ? [location.primaryId.entityKey] : []),
      this.places.positionOf(person).primaryId.entityKey,
      ...(type === 'contractor' ? ['CONTRACTOR'] : ['EMPLOYEE', type === 'hourly' ? 'HOURLY' : 'SALARIED']),
    ] satisfies (keyof typeof workerTypes | keyof typeof employmentTypes | (string & {}))[]);
  }
}
