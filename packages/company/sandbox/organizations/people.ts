import { peopleAndStartersOf } from '@vandrel/sandbox/companies';
import { pathTo, type Unit } from '@vandrel/sandbox/units';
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

const isIncluded = (filter: AssociationFilter, isAssociated: boolean): boolean =>
  filter === 'ALL' || isAssociated === (filter === 'CURRENT');

/** The places of each unit, and the employees who work in it. */
export class UnitPeople {
  /** The units whose places were chosen by a user. */
  private readonly chosenPlaces = new Map<Unit, readonly string[]>();

  constructor(
    private readonly company: Company,
    private readonly places: Places,
  ) {}

  /**
   * Returns the places of a unit. If no user has chosen them, a unit is at the place of its shop,
   * and a new shop is at all places.
   */
  placesOf(unit: Unit): readonly string[] {
    const chosen = this.chosenPlaces.get(unit);
    if (chosen) return chosen;
    if (!unit.above) return this.places.locations.map(({ primaryId }) => primaryId.entityKey);
    const placeOfBranch = keyOfBranch(unit);
    return this.places.find(placeOfBranch) ? [placeOfBranch] : this.placesOf(unit.above);
  }
  /** Returns the unit that stands for a whole place. */
  unitAt = (place: string): Unit | undefined =>
    this.company.units.find((unit) => unit.level === 2 && keyOfBranch(unit) === place);
  locationsOf(unit: Unit, filter: AssociationFilter = 'ALL'): LocationAssociation[] {
    const ownPlaces = new Set(this.placesOf(unit));
    return this.places.locations
      .map(({ primaryId, locationName }) => ({
        locationId: primaryId,
        locationName,
        associated: ownPlaces.has(primaryId.entityKey),
      }))
      .filter(({ associated }) => isIncluded(filter, associated));
  }
  /** Changes only the places in the request. */
  saveLocations(unit: Unit, sent: readonly LocationAssociation[]): void {
    const ownPlaces = new Set(this.placesOf(unit));
    for (const { locationId, associated = true } of sent)
      if (!associated) ownPlaces.delete(locationId.entityKey);
      else if (this.places.find(locationId.entityKey)) ownPlaces.add(locationId.entityKey);
    this.chosenPlaces.set(unit, [...ownPlaces]);
  }

  employeesOf(unit: Unit, filter: AssociationFilter): PartyItem[] {
    return peopleAndStartersOf(this.company)
      .filter((person) => isIncluded(filter, person.unit === unit))
      .map(this.partyOf);
  }
  /** Returns a unit and those above it as a tree, without other units. */
  hierarchyOf(unit: Unit): AssociationItem {
    const items = pathTo(unit).map(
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
  assign(unit: Unit, items: readonly EmployeeAssociationItem[]): Refusal | undefined {
    if (unit.lastDay) return { id: 'UNIT240', args: [unit.name] };
    const ownPlaces = this.placesOf(unit);
    const moves: { person: Person; placeId: string }[] = [];
    for (const { workerId } of items) {
      const key = typeof workerId === 'object' ? workerId.entityKey : workerId;
      const person = peopleAndStartersOf(this.company).find(({ weid }) => weid === key);
      if (!person) return { id: 'GONE202' };
      const placeId = this.places.locationOf(person)?.primaryId.entityKey;
      if (!placeId || !ownPlaces.includes(placeId))
        return { id: 'UNIT239', args: [nameOf(person)] };
      moves.push({ person, placeId });
    }
    for (const { person, placeId } of moves) Object.assign(person, { placeId, unit });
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
