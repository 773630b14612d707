import { pathTo } from '@vandrel/sandbox/units';
import type { Company, Person, World } from '@vandrel/sandbox/world';
import type { GroupType, ShareGroup } from '../src/data/records';

const workerTypes = { EMPLOYEE: 'Employees', CONTRACTOR: 'Contractors' } as const;
const employmentTypes = { HOURLY: 'Paid by the hour', SALARIED: 'Salaried' } as const;

export const everyoneGroupId = 'ALL-WORKERS';

const offer = (names: Readonly<Record<string, string>>): ShareGroup[] =>
  Object.entries(names).map(([id, displayName]) => ({ id, displayName }));

/**
 * The groups with which a company can share documents: its units, places and positions, and the
 * types of its employees.
 */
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
      organizations: organizations.map(({ primaryId, fullName }) => ({
        id: primaryId.entityKey,
        displayName: fullName,
      })),
      locations: locations.map(({ primaryId, locationName }) => ({
        id: primaryId.entityKey,
        displayName: locationName,
      })),
      positions: positions.map(({ primaryId, name }) => ({
        id: primaryId.entityKey,
        displayName: name,
      })),
      workerTypes: offer(workerTypes),
      employmentTypes: offer(employmentTypes),
    };
  }

  has = (id: string): boolean =>
    id === everyoneGroupId ||
    Object.values(this.offered).some((groups) => groups.some((group) => group.id === id));

  /**
   * Returns the ids of the person's current groups. They change when the person moves to another
   * place.
   */
  groupIdsOf(person: Person): Set<string> {
    const location = this.places.locationOf(person);
    const { type } = person.pay;
    return new Set([
      everyoneGroupId,
      ...pathTo(person.unit).map(({ id }) => `${id}`),
      ...(location ? [location.primaryId.entityKey] : []),
      this.places.positionOf(person).primaryId.entityKey,
      ...(type === 'contractor'
        ? ['CONTRACTOR']
        : ['EMPLOYEE', type === 'hourly' ? 'HOURLY' : 'SALARIED']),
    ] satisfies (keyof typeof workerTypes | keyof typeof employmentTypes | (string & {}))[]);
  }
}
