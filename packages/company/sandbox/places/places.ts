import { addDays } from '@vandrel/core/day';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { peopleAndStartersOf } from '@vandrel/sandbox/companies';
import { type Unit as Part, pathTo } from '@vandrel/sandbox/units';
import type { Company, Person } from '@vandrel/sandbox/world';
import { countBy, uniq, uniqBy } from 'es-toolkit';
import type { Place } from '../../src/places/places';
import type { CompanyLocation, EntityKey, ListedUnit, NewAddress, Position } from '../../src/records/records';
import { stateBy } from '../taxes/rows';
import { faultOfPlace, placeAddressOf } from './address';
import { asKeptAddress } from './check';
import { sampleAddressOf } from './towns';

export const longAgo = new CalendarDate(2016, 1, 4);
export const inDays = ({ today }: Company, days: number) => CalendarDate.of(addDays(today, days));

export const keyOf = ({ id }: Part): EntityKey => ({ entityKey: `${id}` });
/** From the top down to where a part belongs, without the company. */
const above = (part: Part): Part[] => pathTo(part).slice(1, -1);
export const keyOfBranch = (branch: Part): string => `P${branch.id}`;
/** Of the branch that it belongs to. */
const keyOfUnit = (unit: Part): string => keyOfBranch(pathTo(unit)[1] ?? unit);

/** Whoever builds has its people elsewhere each day. */
const ofBuilders = ['Office', 'Lumber yard', 'Workshop'];

/** Where the people of a company work, and as what. */
export class Places {
  /** Whoever changes one gives it a new list: by that, others can tell. */
  locations: readonly CompanyLocation[];
  private readonly more = new Map<string, Pick<Place, 'address' | 'phone'>>();
  /** In which each place was before the world began. */
  private readonly firstStates: ReadonlyMap<string, string | undefined>;
  /** Somebody has said where the places are. */
  private isEntered = false;
  private readonly known = new Map<string, Position>();
  private made: { of: Company['units']; on: string; organizations: readonly ListedUnit[]; parts: Map<string, Part> } | undefined;

  constructor(private readonly company: Company) {
    const branches = company.units.filter(({ level, firstDay }) => level === 2 && !firstDay);
    const names = company.products.includes('JOB_COSTING') ? ofBuilders : branches.map(({ name }) => name);
    // One is still to open, and one has closed: only a company with many has so many.
    const opening = 62;
    const closed = 63;
    this.locations = names.map((locationName, at) => ({
      primaryId: { entityKey: keyOfBranch(branches[at]!) },
      locationName,
      startDate: at === opening ? inDays(company, 30) : longAgo,
      ...(at === closed && { endDate: inDays(company, -30) }),
    }));
    for (const [at, { primaryId }] of this.locations.entries())
      this.more.set(primaryId.entityKey, {
        address: placeAddressOf(sampleAddressOf(company, at + 1)),
        phone: `614555${`${100 + at}`.padStart(4, '0')}`,
      });
    this.firstStates = new Map(this.locations.map((one) => [one.primaryId.entityKey, this.stateAt(one)]));
  }

  get allPlaces(): Place[] {
    return this.locations.map(this.withDetails);
  }
  /** With all that is known of it. */
  withDetails = (location: CompanyLocation): Place => ({ ...location, ...this.more.get(location.primaryId.entityKey)! });
  find = (key: string | undefined): CompanyLocation | undefined => this.locations.find(({ primaryId }) => primaryId.entityKey === key);
  /** In which it has places. */
  get states(): string[] {
    return uniq(this.locations.flatMap((one) => this.stateAt(one) ?? []));
  }
  private stateAt({ primaryId }: CompanyLocation): string | undefined {
    const { countrySubdivision = '' } = this.more.get(primaryId.entityKey)!.address ?? {};
    return stateBy(countrySubdivision.replace('US-', ''))?.value;
  }
  postalAddressOf = ({ entityKey }: EntityKey): NewAddress => asKeptAddress(this.more.get(entityKey)!.address!);
  /** People find their way there. */
  isPlace = (address: NewAddress): boolean => !faultOfPlace(placeAddressOf(address));
  /** In place of the one with its key, if there is one. */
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
  /** Of a company that has entered no place yet: its only one is where the company is. Nobody works in a post-office box. */
  moveOffice(sent: NewAddress): void {
    const [office, ...others] = this.allPlaces;
    if (office && others.length === 0 && !this.isEntered && this.isPlace(sent)) this.put({ ...office, address: placeAddressOf(sent) });
  }
  remove(key: string): void {
    this.locations = this.locations.filter(({ primaryId }) => primaryId.entityKey !== key);
  }

  /** The parts of the company that haven’t ended. */
  get organizations(): readonly ListedUnit[] {
    return this.list.organizations;
  }
  /** None for the company itself. */
  organizationOf = (part: Part): ListedUnit | undefined => part.above && organizationIn(part, this.company.units[0]!);
  unitByKey = (key: string | undefined): Part | undefined => this.list.parts.get(key ?? '');
  /** The names of those above it, from the top down. */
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
        organizations: units.filter(({ above, lastDay = on }) => above && lastDay >= on).map((part) => organizationIn(part, units[0]!)),
        parts: new Map(units.map((part) => [`${part.id}`, part])),
      };
    }
    return this.made;
  }
  locationOf = ({ unit, placeId }: Person): CompanyLocation | undefined => this.find(placeId) ?? this.find(keyOfUnit(unit));
  /** In which somebody works. */
  stateOf(person: Person): string | undefined {
    const location = this.locationOf(person);
    return location && this.stateAt(location);
  }
  firstStateOf = ({ unit }: Person): string | undefined => this.firstStates.get(keyOfUnit(unit));

  /** Those of its people, and those that somebody has had. */
  get positions(): Position[] {
    for (const { job } of uniqBy(peopleAndStartersOf(this.company), ({ job }) => job)) this.positionOf({ job });
    return [...this.known.values()];
  }
  positionOf = ({ job }: Pick<Person, 'job'>): Position => {
    const position = this.known.get(job) ?? { primaryId: { entityKey: `W${this.known.size + 1}` }, name: job, startDate: longAgo };
    this.known.set(job, position);
    return position;
  };

  /** With how many work there, or as that, and are about to. */
  withWorkerCounts<T extends { primaryId: EntityKey }>(all: readonly T[], of: (person: Person) => { primaryId: EntityKey } | undefined) {
    const counts = countBy(peopleAndStartersOf(this.company), (person) => of(person)?.primaryId.entityKey ?? '');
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
