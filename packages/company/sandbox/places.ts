import { CalendarDate } from '@vandrel/framework/calendar-date';
import { type Unit as Part, pathTo } from '@vandrel/sandbox/units';
import type { Company, Person, World } from '@vandrel/sandbox/world';
import { countBy, groupBy, uniqBy } from 'es-toolkit';
import type { CompanyLocation, Key, Organization, Position, Unit, UnitSummary } from '../src/records/records';

export const longAgo = new CalendarDate(2016, 1, 4);
export const inDays = (world: World, days: number) => CalendarDate.from(new Date(world.now().getTime() + days * 86_400_000));

const keyOf = ({ id }: Part): Key => ({ entityKey: `${id}` });
/** From the top down to where a part belongs, without the company. */
const above = (part: Part): Part[] => pathTo(part).slice(1, -1);

/** Whoever builds has its people elsewhere each day. */
const ofBuilders = ['Office', 'Lumber yard', 'Workshop'];
/** What companies call the levels below them. */
const levels = 'Shop,Department,Counter,Section,Aisle,Rack,Shelf,Row,Bin,Slot'.split(',');

/** Where the people of a company work, and as what. */
export class Places {
  readonly organizations: readonly Organization[];
  readonly locations: readonly CompanyLocation[];
  private readonly byKey: ReadonlyMap<string, Organization>;
  private readonly known = new Map<string, Position>();

  constructor(
    private readonly company: Company,
    world: World,
  ) {
    const [whole, ...parts] = company.units;
    this.organizations = parts.map((part) => ({
      primaryId: keyOf(part),
      name: part.name,
      fullName: [part, ...above(part).toReversed()].map(({ name }) => name).join(', '),
      startDate: longAgo,
      ...(part.above !== whole && { parent: keyOf(part.above!) }),
    }));
    this.byKey = new Map(this.organizations.map((one) => [one.primaryId.entityKey, one]));
    const branches = this.organizations.filter(({ parent }) => !parent);
    const names = company.products.includes('JOB_COSTING') ? ofBuilders : branches.map(({ name }) => name);
    // Only a company with many has so many: one is still to open, and one has closed.
    const [opening, closed] = [62, 63];
    this.locations = names.map((locationName, at) => ({
      primaryId: { entityKey: `P${branches[at]!.primaryId.entityKey}` },
      locationName,
      startDate: at === opening ? inDays(world, 30) : longAgo,
      ...(at === closed && { endDate: inDays(world, -30) }),
    }));
  }

  /** None for the company itself. */
  organizationOf = (part: Part): Organization | undefined => this.byKey.get(`${part.id}`);
  /** The names of those above it, from the top down. */
  pathTo({ parent }: Organization): string[] {
    const above = parent && this.byKey.get(parent.entityKey);
    return above ? [...this.pathTo(above), above.name] : [];
  }
  locationOf = ({ unit }: Person): CompanyLocation | undefined => {
    const branch = pathTo(unit)[1] ?? unit;
    return this.locations.find(({ primaryId }) => primaryId.entityKey === `P${branch.id}`);
  };

  /** Those of its people, and those that somebody has had. */
  get positions(): Position[] {
    for (const { job } of uniqBy(this.company.people, ({ job }) => job)) this.positionOf({ job });
    return [...this.known.values()];
  }
  positionOf = ({ job }: Pick<Person, 'job'>): Position => {
    const position = this.known.get(job) ?? { primaryId: { entityKey: `W${this.known.size + 1}` }, name: job, startDate: longAgo };
    this.known.set(job, position);
    return position;
  };

  /** With how many work there, or as that. */
  counted<T extends { primaryId: Key }>(all: readonly T[], of: (person: Person) => { primaryId: Key } | undefined) {
    const counts = countBy(this.company.people, (person) => of(person)?.primaryId.entityKey ?? '');
    return all.map((one) => ({ ...one, workerCount: counts[one.primaryId.entityKey] ?? 0 }));
  }

  /** The tree of its parts. */
  summary(withCounts: boolean): UnitSummary {
    const { units, people, products } = this.company;
    const counts = countBy(people, ({ unit }) => unit.id);
    const below = groupBy(units, (part) => part.above?.id ?? 0);
    const unitOf = (part: Part): Unit => ({
      primaryId: keyOf(part),
      level: part.level - 1,
      name: part.name,
      startDate: longAgo,
      ...(part.above && { parent: keyOf(part.above), type: levels[part.level - 2] }),
      ...(withCounts && { workerCount: counts[part.id] ?? 0 }),
      children: (below[part.id] ?? []).map(unitOf),
    });
    const deepest = Math.max(...units.map(({ level }) => level)) - 1;
    return {
      summary: unitOf(units[0]!),
      types: levels.slice(0, deepest).map((name, at) => ({ level: at + 1, name })),
      hasOrgs: units.length > 1,
      hasSimpleLabor: products.includes('LABOR_DISTRIBUTION'),
    };
  }
}
