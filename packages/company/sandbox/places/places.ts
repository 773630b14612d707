import { addDays } from '@vandrel/core/day';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { peopleAndStartersOf } from '@vandrel/sandbox/companies';
import { type Unit as Part, pathTo } from '@vandrel/sandbox/units';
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

export const keyOf = ({ id }: Part): EntityKey => ({ entityKey: `${id}` });
/** Returns the units above this one, the highest first, without the company. */
const above = (part: Part): Part[] => pathTo(part).slice(1, -1);
export const keyOfBranch = (branch: Part): string => `P${branch.id}`;
/** Returns the key of the branch to which a unit belongs. */
const keyOfUnit = (unit: Part): string => keyOfBranch(pathTo(unit)[1] ?? unit);

/**
 * The places of a construction company. Its building sites aren't included, because they change all
 * the time.
 */
const ofBuilders = ['Office', 'Lumber yard', 'Workshop'];

/** The places where a company's employees work, and their positions. */
export class Places {
  /** Replaced by a new array after each change, so that others can detect it. */
  locations: readonly CompanyLocation[];
  private readonly more = new Map<string, Pick<Place, 'address' | 'phone'>>();
  /** The state of each place at the start. */
  private readonly firstStates: ReadonlyMap<string, string | undefined>;
  /** True after a user has entered a place. */
  private isEntered = false;
  private readonly known = new Map<string, Position>();
  private made:
    | {
        of: Company['units'];
        on: string;
        organizations: readonly ListedUnit[];
        parts: Map<string, Part>;
      }
    | undefined;

  constructor(private readonly company: Company) {
    const branches = company.units.filter(({ level, firstDay }) => level === 2 && !firstDay);
    const names = company.products.includes('JOB_COSTING')
      ? ofBuilders
      : branches.map(({ name }) => name);
    // One place hasn't opened yet, and another one has closed. Only a company with many places has
    // them.
    const opening = 62;
    const closed = 63;
    this.locations = names.map((locationName, index) => ({
      primaryId: { entityKey: keyOfBranch(branches[index]!) },
      locationName,
      startDate: index === opening ? inDays(company, 30) : longAgo,
      ...(index === closed && { endDate: inDays(company, -30) }),
    }));
    for (const [at, { primaryId }] of this.locations.entries())
      this.more.set(primaryId.entityKey, {
        address: placeAddressOf(sampleAddressOf(company, at + 1)),
        phone: `614555${`${100 + at}`.padStart(4, '0')}`,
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
    ...this.more.get(location.primaryId.entityKey)!,
  });
  find = (key: string | undefined): CompanyLocation | undefined =>
    this.locations.find(({ primaryId }) => primaryId.entityKey === key);
  /** The states in which the company has places. */
  get states(): string[] {
    return uniq(this.locations.flatMap((one) => this.stateAt(one) ?? []));
  }
  private stateAt({ primaryId }: CompanyLocation): string | undefined {
    const { countrySubdivision = '' } = this.more.get(primaryId.entityKey)!.address ?? {};
    return stateBy(countrySubdivision.replace('US-', ''))?.value;
  }
  postalAddressOf = ({ entityKey }: EntityKey): NewAddress =>
    asKeptAddress(this.more.get(entityKey)!.address!);
  isPlace = (address: NewAddress): boolean => !faultOfPlace(placeAddressOf(address));
  /** Adds a place, or replaces the one with the same key. */
  keep(place: Place): Place {
    this.isEntered = true;
    return this.put(place);
  }
  private put({ address, phone, ...location }: Place): Place {
    const key = location.primaryId.entityKey;
    this.more.set(key, { address, ...(phone && { phone }) });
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
    return this.list.organizations;
  }
  organizationOf = (part: Part): ListedUnit | undefined =>
    part.above && organizationIn(part, this.company.units[0]!);
  unitByKey = (key: string | undefined): Part | undefined => this.list.parts.get(key ?? '');
  /** Returns the names of the units above this one, the highest first. */
  pathTo({ primaryId }: ListedUnit): string[] {
    const part = this.unitByKey(primaryId.entityKey);
    return part ? above(part).map(({ name }) => name) : [];
  }
  private get list() {
    const { units } = this.company;
    const on = this.company.today;
    if (this.made?.of !== units || this.made.on !== on) {
      this.made = {
        of: units,
        on,
        organizations: units
          .filter(({ above, lastDay = on }) => above && lastDay >= on)
          .map((part) => organizationIn(part, units[0]!)),
        parts: new Map(units.map((part) => [`${part.id}`, part])),
      };
    }
    return this.made;
  }
  locationOf = ({ unit, placeId }: Person): CompanyLocation | undefined =>
    this.find(placeId) ?? this.find(keyOfUnit(unit));
  /** Returns the state in which somebody works. */
  stateOf(person: Person): string | undefined {
    const location = this.locationOf(person);
    return location && this.stateAt(location);
  }
  firstStateOf = ({ unit }: Person): string | undefined => this.firstStates.get(keyOfUnit(unit));

  /** The positions of all employees, and those that somebody had before. */
  get positions(): Position[] {
    for (const { job } of uniqBy(peopleAndStartersOf(this.company), ({ job }) => job))
      this.positionOf({ job });
    return [...this.known.values()];
  }
  positionOf = ({ job }: Pick<Person, 'job'>): Position => {
    const position = this.known.get(job) ?? {
      primaryId: { entityKey: `W${this.known.size + 1}` },
      name: job,
      startDate: longAgo,
    };
    this.known.set(job, position);
    return position;
  };

  /** Adds the number of employees to each record, including those who haven't started yet. */
  withWorkerCounts<T extends { primaryId: EntityKey }>(
    all: readonly T[],
    of: (person: Person) => { primaryId: EntityKey } | undefined,
  ) {
    const counts = countBy(
      peopleAndStartersOf(this.company),
      (person) => of(person)?.primaryId.entityKey ?? '',
    );
    return all.map((one) => ({ ...one, workerCount: counts[one.primaryId.entityKey] ?? 0 }));
  }
}

const organizationIn = (part: Part, whole: Part): ListedUnit => ({
  primaryId: keyOf(part),
  name: part.name,
  fullName: [part, ...above(part).toReversed()].map(({ name }) => name).join(', '),
  startDate: part.firstDay ? CalendarDate.of(part.firstDay) : longAgo,
  ...(part.lastDay && { endDate: CalendarDate.of(part.lastDay) }),
  ...(part.above !== whole && { parent: keyOf(part.above!) }),
});
