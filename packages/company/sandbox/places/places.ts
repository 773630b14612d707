import { addDays } from '@vandrel/core/day';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { peopleAndStartersOf } from '@vandrel/sandbox/companies';
import { pathTo, type Unit } from '@vandrel/sandbox/units';
import type { Company, Person } from '@vandrel/sandbox/world';
import { countBy, uniq, uniqBy } from 'es-toolkit';
import type { Place } from '../../src/places/places';
import type {
  CompanyLocation,
  EntityKey,
  ListedUnit,
  NewAddress,
  Position,
} from '../../src/records/records';
import { stateBy } from '../taxes/rows';
import { faultOfPlace, placeAddressOf } from './address';
import { asKeptAddress } from './check';
import { sampleAddressOf } from './towns';

export const longAgo = new CalendarDate(2016, 1, 4);
export const inDays = ({ today }: Company, days: number) => CalendarDate.of(addDays(today, days));

export const keyOf = ({ id }: Unit): EntityKey => ({ entityKey: `${id}` });
/** Returns the units above this one, the highest first, without the company. */
const unitsAbove = (unit: Unit): Unit[] => pathTo(unit).slice(1, -1);
export const keyOfBranch = (branch: Unit): string => `P${branch.id}`;
/** Returns the key of the branch to which a unit belongs. */
const keyOfBranchWith = (unit: Unit): string => keyOfBranch(pathTo(unit)[1] ?? unit);

/**
 * The places of a construction company. Its building sites aren't included, because they change all
 * the time.
 */
const placesOfBuilders = ['Office', 'Lumber yard', 'Workshop'];

/** The places where a company's employees work, and their positions. */
export class Places {
  /** Replaced by a new array after each change, so that others can detect it. */
  locations: readonly CompanyLocation[];
  private readonly detailsByKey = new Map<string, Pick<Place, 'address' | 'phone'>>();
  /** The state of each place at the start. */
  private readonly firstStates: ReadonlyMap<string, string | undefined>;
  /** True after a user has entered a place. */
  private isEntered = false;
  private readonly positionsByJob = new Map<string, Position>();
  /** The result of `unitLists` for these units on that day. */
  private lastUnitLists:
    | {
        units: Company['units'];
        today: string;
        organizations: readonly ListedUnit[];
        unitsByKey: Map<string, Unit>;
      }
    | undefined;

  constructor(private readonly company: Company) {
    const branches = company.units.filter(({ level, firstDay }) => level === 2 && !firstDay);
    const names = company.products.includes('JOB_COSTING')
      ? placesOfBuilders
      : branches.map(({ name }) => name);
    // One place hasn't opened yet, and another one has closed. Only a company with many places has
    // them.
    const openingIndex = 62;
    const closedIndex = 63;
    this.locations = names.map((locationName, index) => ({
      primaryId: { entityKey: keyOfBranch(branches[index]!) },
      locationName,
      startDate: index === openingIndex ? inDays(company, 30) : longAgo,
      ...(index === closedIndex && { endDate: inDays(company, -30) }),
    }));
    for (const [index, { primaryId }] of this.locations.entries())
      this.detailsByKey.set(primaryId.entityKey, {
        address: placeAddressOf(sampleAddressOf(company, index + 1)),
        phone: `6145550${100 + index}`,
      });
    this.firstStates = new Map(
      this.locations.map((one) => [one.primaryId.entityKey, this.stateAt(one)]),
    );
  }

  get allPlaces(): Place[] {
    return this.locations.map(this.withDetails);
  }
  /** Adds the address and phone of a place. */
  withDetails = (location: CompanyLocation): Place => ({
    ...location,
    ...this.detailsByKey.get(location.primaryId.entityKey)!,
  });
  find = (key: string | undefined): CompanyLocation | undefined =>
    this.locations.find(({ primaryId }) => primaryId.entityKey === key);
  /** The states in which the company has places. */
  get states(): string[] {
    return uniq(this.locations.flatMap((one) => this.stateAt(one) ?? []));
  }
  private stateAt({ primaryId }: CompanyLocation): string | undefined {
    const { countrySubdivision = '' } = this.detailsByKey.get(primaryId.entityKey)!.address ?? {};
    return stateBy(countrySubdivision.replace('US-', ''))?.value;
  }
  postalAddressOf = ({ entityKey }: EntityKey): NewAddress =>
    asKeptAddress(this.detailsByKey.get(entityKey)!.address!);
  isPlace = (address: NewAddress): boolean => !faultOfPlace(placeAddressOf(address));
  /** Adds a place, or replaces the one with the same key. */
  keep(place: Place): Place {
    this.isEntered = true;
    return this.put(place);
  }
  private put({ address, phone, ...location }: Place): Place {
    const key = location.primaryId.entityKey;
    this.detailsByKey.set(key, { address, ...(phone && { phone }) });
    this.locations = this.find(key)
      ? this.locations.map((one) => (one.primaryId.entityKey === key ? location : one))
      : [...this.locations, location];
    return this.withDetails(location);
  }
  /**
   * Moves a company's only place to its new address. This doesn't happen if a user has entered a
   * place before, or if the address is a PO box.
   */
  moveOffice(sent: NewAddress): void {
    const [office, ...others] = this.allPlaces;
    if (office && others.length === 0 && !this.isEntered && this.isPlace(sent))
      this.put({ ...office, address: placeAddressOf(sent) });
  }
  remove(key: string): void {
    this.locations = this.locations.filter(({ primaryId }) => primaryId.entityKey !== key);
  }

  /** The company's units that haven't ended. */
  get organizations(): readonly ListedUnit[] {
    return this.unitLists.organizations;
  }
  organizationOf = (unit: Unit): ListedUnit | undefined =>
    unit.above && listedUnitOf(unit, this.company.units[0]!);
  unitByKey = (key: string | undefined): Unit | undefined =>
    this.unitLists.unitsByKey.get(key ?? '');
  /** Returns the names of the units above this one, the highest first. */
  pathTo({ primaryId }: ListedUnit): string[] {
    const unit = this.unitByKey(primaryId.entityKey);
    return unit ? unitsAbove(unit).map(({ name }) => name) : [];
  }
  private get unitLists() {
    const { units, today } = this.company;
    if (this.lastUnitLists?.units !== units || this.lastUnitLists.today !== today) {
      this.lastUnitLists = {
        units,
        today,
        organizations: units
          .filter(({ above, lastDay = today }) => above && lastDay >= today)
          .map((unit) => listedUnitOf(unit, units[0]!)),
        unitsByKey: new Map(units.map((unit) => [`${unit.id}`, unit])),
      };
    }
    return this.lastUnitLists;
  }
  locationOf = ({ unit, placeId }: Person): CompanyLocation | undefined =>
    this.find(placeId) ?? this.find(keyOfBranchWith(unit));
  /** Returns the state in which somebody works. */
  stateOf(person: Person): string | undefined {
    const location = this.locationOf(person);
    return location && this.stateAt(location);
  }
  firstStateOf = ({ unit }: Person): string | undefined =>
    this.firstStates.get(keyOfBranchWith(unit));

  /** The positions of all employees, and those that somebody had before. */
  get positions(): Position[] {
    for (const { job } of uniqBy(peopleAndStartersOf(this.company), ({ job }) => job))
      this.positionOf({ job });
    return [...this.positionsByJob.values()];
  }
  positionOf = ({ job }: Pick<Person, 'job'>): Position => {
    const position = this.positionsByJob.get(job) ?? {
      primaryId: { entityKey: `W${this.positionsByJob.size + 1}` },
      name: job,
      startDate: longAgo,
    };
    this.positionsByJob.set(job, position);
    return position;
  };

  /** Adds the number of employees to each record, including those who haven't started yet. */
  withWorkerCounts<T extends { primaryId: EntityKey }>(
    records: readonly T[],
    recordOf: (person: Person) => { primaryId: EntityKey } | undefined,
  ) {
    const counts = countBy(
      peopleAndStartersOf(this.company),
      (person) => recordOf(person)?.primaryId.entityKey ?? '',
    );
    return records.map((record) => ({
      ...record,
      workerCount: counts[record.primaryId.entityKey] ?? 0,
    }));
  }
}

const listedUnitOf = (unit: Unit, wholeCompany: Unit): ListedUnit => ({
  primaryId: keyOf(unit),
  name: unit.name,
  fullName: [unit, ...unitsAbove(unit).toReversed()].map(({ name }) => name).join(', '),
  startDate: unit.firstDay ? CalendarDate.of(unit.firstDay) : longAgo,
  ...(unit.lastDay && { endDate: CalendarDate.of(unit.lastDay) }),
  ...(unit.above !== wholeCompany && { parent: keyOf(unit.above!) }),
});
