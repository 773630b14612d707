import { peopleAndStartersOf } from '@vandrel/sandbox/companies';
import { type Unit as Part, pathTo } from '@vandrel/sandbox/units';
import type { Company, Person } from '@vandrel/sandbox/world';
import type {
  AssociationFilter,
  AssociationItem,
  EmployeeAssociationItem,
  LocationAssociation,
  PartyItem,
} from '../../src/organizations/organizations';
import type { Refusal } from '../messages';
import { keyOf, keyOfBranch, type Places } from '../places/places';

export const nameOf = ({ companyName, firstName, lastName }: Person): string =>
  companyName ?? `${firstName} ${lastName}`;

/** The places of each unit, and the employees who work in it. */
export class UnitPeople {
  /** The units whose places were chosen by a user. */
  private readonly chosen = new Map<Part, readonly string[]>();

  constructor(
    private readonly company: Company,
    private readonly places: Places,
  ) {}

  /**
   * Returns the places of a unit. If no user has chosen them, a unit is at the place of its shop,
   * and a new shop is at all places.
   */
  placesOf(part: Part): readonly string[] {
    const chosen = this.chosen.get(part);
    if (chosen) return chosen;
    if (!part.above) return this.places.locations.map(({ primaryId }) => primaryId.entityKey);
    const own = keyOfBranch(part);
    return this.places.find(own) ? [own] : this.placesOf(part.above);
  }
  /** Returns the unit that stands for a whole place. */
  partAt = (place: string): Part | undefined =>
    this.company.units.find((part) => part.level === 2 && keyOfBranch(part) === place);
  locationsOf(part: Part, filter: AssociationFilter = 'ALL'): LocationAssociation[] {
    const own = new Set(this.placesOf(part));
    return this.places.locations
      .map(({ primaryId, locationName }) => ({
        locationId: primaryId,
        locationName,
        associated: own.has(primaryId.entityKey),
      }))
      .filter(({ associated }) => filter === 'ALL' || associated === (filter === 'CURRENT'));
  }
  /** Changes only the places in the request. */
  saveLocations(part: Part, sent: readonly LocationAssociation[]): void {
    const own = new Set(this.placesOf(part));
    for (const { locationId, associated = true } of sent)
      if (!associated) own.delete(locationId.entityKey);
      else if (this.places.find(locationId.entityKey)) own.add(locationId.entityKey);
    this.chosen.set(part, [...own]);
  }

  employeesOf(part: Part, filter: AssociationFilter): PartyItem[] {
    return peopleAndStartersOf(this.company)
      .filter(({ unit }) => filter === 'ALL' || (unit === part) === (filter === 'CURRENT'))
      .map(this.partyOf);
  }
  /** Returns a unit and those above it as a tree, without other units. */
  hierarchyOf(part: Part): AssociationItem {
    const items = pathTo(part).map(
      (one): AssociationItem => ({
        orgUnitId: keyOf(one),
        associated: true,
        level: one.level - 1,
        locationAssociations: this.placesOf(one).map((entityKey) => ({ primaryId: { entityKey } })),
      }),
    );
    return items.reduceRight((below, one) => ({ ...one, children: [below] }));
  }
  /**
   * Moves all of these employees to a unit, or none of them. Each employee stays at their place.
   */
  assign(part: Part, items: readonly EmployeeAssociationItem[]): Refusal | undefined {
    if (part.lastDay) return { id: 'UNIT240', args: [part.name] };
    const own = this.placesOf(part);
    const moves: { person: Person; placeId: string }[] = [];
    for (const { workerId } of items) {
      const key = typeof workerId === 'object' ? workerId.entityKey : workerId;
      const person = peopleAndStartersOf(this.company).find(({ weid }) => weid === key);
      if (!person) return { id: 'GONE202' };
      const placeId = this.places.locationOf(person)?.primaryId.entityKey;
      if (!placeId || !own.includes(placeId)) return { id: 'UNIT239', args: [nameOf(person)] };
      moves.push({ person, placeId });
    }
    for (const { person, placeId } of moves) Object.assign(person, { placeId, unit: part });
    return undefined;
  }

  private readonly partyOf = (person: Person): PartyItem => {
    const { weid, companyName, firstName, lastName, status } = person;
    const location = this.places.locationOf(person);
    return {
      workerInfo: {
        workerID: weid,
        demographics: companyName ? { companyName } : { partyName: { firstName, lastName } },
        ...(location && {
          employmentDetail: {
            location: { primaryId: location.primaryId, locationName: location.locationName },
          },
        }),
        employmentStatusType: { id: status === 'active' ? 'ACTIVE' : 'LEAVE' },
      },
    };
  };
}
