import type { Day } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { maxBy } from 'es-toolkit';
import { type TimeAccount, undefinedIfMissing } from '../account/account';
import { expiration, TimeCacheService } from '../cache/cache';
import { startOf } from '../clock/clock';
import { jobCostingLevel, laborDistributionLevel, lastOrganizationLevel, unassigned } from '../codes/codes';
import type { Booking, HierarchyEntry, LaborLevelDetail, OrgDetails, TimePreference, UserId, WorkDetails } from '../records/records';

/** A unit of the organization. */
export interface LaborLevelNode {
  LLDetailID: number;
  DetailName: string;
  /** `null` at the top; nothing where the one that holds it is not known. */
  parent: LaborLevelNode | null | undefined;
  children: LaborLevelNode[];
}

const organizationLevels = Array.from({ length: lastOrganizationLevel }, (_, at) => `LLDetailID${at + 1}` as keyof OrgDetails);

/** All levels of a record that also has others, or not all of them. */
export const orgDetailsOf = (record: Partial<OrgDetails>): OrgDetails =>
  Object.fromEntries(organizationLevels.map((level) => [level, record[level] ?? 0])) as OrgDetails;

/** The unit itself: the deepest one. 0 for none. */
export const unitOf = (details: OrgDetails): number => organizationLevels.reduce((unit, level) => details[level] || unit, 0);

/** Nobody has chosen where. */
export const nothingChosen: WorkDetails = { LaborLevelDetailID: 0, JobCostingDetailID: 0, LaborDistributionDetailID: 0 };

/** Of a record that has more to say, where it is booked. */
export const workDetailsOf = ({
  LaborLevelDetailID = 0,
  JobCostingDetailID = 0,
  LaborDistributionDetailID = 0,
}: Partial<WorkDetails>): WorkDetails => ({
  LaborLevelDetailID,
  JobCostingDetailID,
  LaborDistributionDetailID,
});

/** Something is booked where somebody has chosen. What they have left open, the service fills in; what it doesn’t tell speaks against nothing. */
export const isBookedAs = (chosen: WorkDetails, booked: Partial<WorkDetails>): boolean =>
  Object.entries(workDetailsOf(chosen)).every(([level, id]) => id <= 0 || (booked[level as keyof WorkDetails] ?? id) === id);

/** Where something is booked that has travelled. */
export const workDetailsOfBooking = (booking: Booking): WorkDetails => ({
  LaborLevelDetailID: unitOf(booking) || unassigned,
  JobCostingDetailID: booking.JCDetailID || unassigned,
  LaborDistributionDetailID: booking.LDDetailID || unassigned,
});

/** The same of a pay adjustment that travels: it tells what has been chosen. */
export const workDetailsOfAdjustment = (one: { SelectedOrgID: number; SelectedJCID: number; SelectedLDID: number }): WorkDetails => ({
  LaborLevelDetailID: one.SelectedOrgID || unassigned,
  JobCostingDetailID: one.SelectedJCID || unassigned,
  LaborDistributionDetailID: one.SelectedLDID || unassigned,
});

/** As it is to travel. What stays on the unit that it was on keeps its way down: for that the units need not be known. */
export function bookingOf(details: WorkDetails, levels: LaborLevels | undefined, before?: OrgDetails): Booking {
  const { LaborLevelDetailID: unit, JobCostingDetailID: JCDetailID, LaborDistributionDetailID: LDDetailID } = details;
  const hasStayed = before && unitOf(before) === Math.max(unit, 0);
  return { ...orgDetailsOf((hasStayed ? before : levels?.pathTo(unit)) ?? {}), JCDetailID, LDDetailID };
}

/** All units by their ids, each with what it holds. */
function nodesOf(entries: readonly HierarchyEntry[]): ReadonlyMap<number, LaborLevelNode> {
  const nodes = new Map(
    entries.map(({ LLDetailID, DetailName = '' }): [number, LaborLevelNode] => [
      LLDetailID,
      { LLDetailID, DetailName, parent: null, children: [] },
    ]),
  );
  for (const { LLDetailID, parent } of entries) {
    if (!parent) continue;
    const node = nodes.get(LLDetailID)!;
    node.parent = nodes.get(parent.LLDetailID);
    node.parent?.children.push(node);
  }
  return nodes;
}

const atTop = (nodes: ReadonlyMap<number, LaborLevelNode>) => [...nodes.values()].filter((node) => !node.parent);

/** The units at the top of an organization. */
export const unitsAtTop = (hierarchy: readonly HierarchyEntry[]): LaborLevelNode[] => atTop(nodesOf(hierarchy));

/** Where a person's work can be booked on a day. */
export class LaborLevels {
  /** Those at the top first, each followed by what it holds. */
  readonly units: readonly LaborLevelNode[];
  private readonly details: ReadonlyMap<number, LaborLevelDetail>;
  private readonly nodes: ReadonlyMap<number, LaborLevelNode>;

  constructor(
    readonly assignments: readonly LaborLevelDetail[],
    hierarchy: readonly HierarchyEntry[],
  ) {
    // Several levels have one that is "unassigned", and each screen has its own word for it.
    const named = assignments.filter((detail) => detail.DetailID !== unassigned);
    this.details = new Map(named.map((detail) => [detail.DetailID, detail]));
    // Not every service repeats the names in the hierarchy.
    this.nodes = nodesOf(
      hierarchy.map((entry) => ({ ...entry, DetailName: entry.DetailName || this.detail(entry.LLDetailID)?.DetailName })),
    );
    const withAll = (node: LaborLevelNode): LaborLevelNode[] => [node, ...node.children.flatMap(withAll)];
    this.units = atTop(this.nodes).flatMap(withAll);
  }

  detail(id: number): LaborLevelDetail | undefined {
    return this.details.get(id);
  }

  /** The deepest unit that is the person's own. */
  get home(): LaborLevelDetail | undefined {
    const own = this.assignments.filter(
      ({ IsHomeLaborLevel, OrdinalPosition = 0 }) => IsHomeLaborLevel && OrdinalPosition <= lastOrganizationLevel,
    );
    return maxBy(own, ({ OrdinalPosition = 0 }) => OrdinalPosition);
  }

  /** Where the person's work is booked that is booked nowhere else. */
  get usual(): WorkDetails {
    const own = (level: number) =>
      this.assignments.find((one) => one.OrdinalPosition === level && one.IsHomeLaborLevel)?.DetailID ?? unassigned;
    return {
      LaborLevelDetailID: this.home?.DetailID ?? unassigned,
      JobCostingDetailID: own(jobCostingLevel),
      LaborDistributionDetailID: own(laborDistributionLevel),
    };
  }

  /** A company without departments may still book work on jobs. */
  get isEmpty(): boolean {
    return this.units.length === 0 && !this.isBookedOn(jobCostingLevel) && !this.isBookedOn(laborDistributionLevel);
  }
  private isBookedOn(level: Parameters<LaborLevels['choices']>[0]): boolean {
    return this.choices(level, '').some(({ DetailID }) => DetailID !== unassigned);
  }

  /** What can be chosen of job costing or labor distribution: nothing where work cannot stay unassigned. */
  choices(level: typeof jobCostingLevel | typeof laborDistributionLevel, unassignedLabel: string): LaborLevelDetail[] {
    const all = this.assignments.filter((one) => one.OrdinalPosition === level);
    if (!all.some((one) => one.DetailID === unassigned)) return [];
    return all.map((one) => (one.DetailID === unassigned ? { ...one, DetailName: unassignedLabel } : one));
  }

  /** What the company wants to be shown for a booking: the chosen unit, one above it, or another kind of detail. */
  nameOf(
    { LaborLevelDetailID, JobCostingDetailID, LaborDistributionDetailID }: WorkDetails,
    preference?: Pick<TimePreference, 'DisplayedOrgUnit'>,
  ): string {
    const nameOf = (id: number) => this.detail(id)?.DetailName ?? '';
    // Whoever works in the shop of another branch has to see that it isn't their own.
    const unitName = (id: number) => {
      const unit = this.nodes.get(id);
      const unique = unit && this.uniqueNameOf(unit);
      return unique && unique !== unit.DetailName ? unique : nameOf(id);
    };
    if (!preference?.DisplayedOrgUnit) return unitName(LaborLevelDetailID);
    const shown = this.shownLevel(preference);
    if (shown === jobCostingLevel) return nameOf(JobCostingDetailID);
    if (shown === laborDistributionLevel) return nameOf(LaborDistributionDetailID);
    return shown > 0 ? unitName(this.above(LaborLevelDetailID, shown)) : '';
  }

  /** The same, and what else the company books work on. One without departments has no unit among them. */
  namesOf(
    details: WorkDetails,
    preference: Pick<TimePreference, 'DisplayedOrgUnit'>,
  ): [kind: 'unit' | 'job' | 'distribution', name: string][] {
    const shown = this.shownLevel(preference);
    const has = (level: typeof jobCostingLevel | typeof laborDistributionLevel) => level !== shown && this.isBookedOn(level);
    const nameOf = (id: number) => this.detail(id)?.DetailName ?? '';
    const names: ReturnType<LaborLevels['namesOf']> = [];
    if (this.units.length > 0 || shown > lastOrganizationLevel) names.push(['unit', this.nameOf(details, preference)]);
    if (has(jobCostingLevel)) names.push(['job', nameOf(details.JobCostingDetailID)]);
    if (has(laborDistributionLevel)) names.push(['distribution', nameOf(details.LaborDistributionDetailID)]);
    return names;
  }

  /** "Main Street / Shop" where there is another shop elsewhere: with as much of its way down as tells them apart. */
  uniqueNameOf(unit: LaborLevelNode): string {
    let name = unit.DetailName;
    let above = unit.parent;
    let alike = this.units.filter((one) => one !== unit && one.DetailName === name).map(({ parent }) => parent);
    while (above && alike.some((parent) => parent !== above)) {
      const { DetailName } = above;
      name = `${DetailName} / ${name}`;
      alike = alike.flatMap((parent) => (parent !== above && parent?.DetailName === DetailName ? [parent.parent] : []));
      above = above.parent;
    }
    return name;
  }

  /** The whole way down to a unit: nothing of another one remains on the levels below. */
  pathTo(unit: number): OrgDetails {
    const path = orgDetailsOf({});
    for (let node = this.nodes.get(unit); node; node = node.parent ?? undefined) {
      const level = this.detail(node.LLDetailID)?.OrdinalPosition;
      if (level && level <= lastOrganizationLevel) path[`LLDetailID${level}` as keyof OrgDetails] = node.LLDetailID;
    }
    return path;
  }

  private shownLevel({ DisplayedOrgUnit }: Pick<TimePreference, 'DisplayedOrgUnit'>): number {
    return (DisplayedOrgUnit && this.assignments.find((one) => one.LaborLevelID === DisplayedOrgUnit)?.OrdinalPosition) || 0;
  }

  /** The unit on that level which holds the given one; the given one where the way up is not known. */
  private above(id: number, level: number): number {
    let at = id;
    while ((this.detail(at)?.OrdinalPosition ?? 0) > level) {
      const { parent } = this.nodes.get(at) ?? {};
      if (parent === null) break;
      if (!parent || !this.detail(parent.LLDetailID)) return id;
      at = parent.LLDetailID;
    }
    return at;
  }
}

type Loaded = Map<Day, { asked: Promise<LaborLevels>; since: number }>;
const loaded = new WeakMap<TimeAccount, Loaded>();

/** Kept for a while: somebody may belong elsewhere since, also from an earlier day on. A failure is not kept. */
export function laborLevels(account: TimeAccount, day: Day): Promise<LaborLevels> {
  const days: Loaded = loaded.get(account) ?? new Map();
  loaded.set(account, days);
  const known = days.get(day);
  if (known && Date.now() - known.since < expiration) return known.asked;
  const asked = load(account, day);
  days.set(day, { asked, since: Date.now() });
  asked.catch(() => days.delete(day));
  return asked;
}

interface Known {
  day: Day;
  assignments: LaborLevelDetail[];
  /** Not in what older versions of the page have kept. */
  units?: HierarchyEntry[];
}

/** Large companies have thousands: they are kept between visits. One without departments may have no calls for them either. */
async function load(account: TimeAccount, day: Day): Promise<LaborLevels> {
  const cache = inject(TimeCacheService);
  const owner = [account.caid, account.userGuid];
  // A timesheet asks for several days at once. Each takes the place of the same one of another month, so that they stay few.
  const place = [day.slice(8)];
  const known = await cache.getCacheItem<Known>('LABOR_LEVELS', owner, place);
  if (known?.day === day && known.units) return new LaborLevels(known.assignments, known.units);

  const EffectiveDate = startOf(day);
  const [assignments, units] = await Promise.all([
    account.rows('EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_DATE', { EffectiveDate }).catch(undefinedIfMissing),
    account.rows('EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_DATE', { EffectiveDate }).catch(undefinedIfMissing),
  ]);
  if (!assignments || !units) return new LaborLevels(assignments ?? [], units ?? []);
  // It has been logged, and works without.
  cache.setCacheItem('LABOR_LEVELS', { day, assignments, units } satisfies Known, owner, place).catch(() => undefined);
  return new LaborLevels(assignments, units);
}

/** Where an employee’s work can be booked on a day, for whoever plans or corrects it. */
export async function readWorkerLevels(account: TimeAccount, UserId: UserId, day: Day): Promise<LaborLevels> {
  const asked = { UserId, ApplyToDate: startOf(day) };
  const [assignments, hierarchy] = await Promise.all([
    account.rows('EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_USER', asked),
    account.rows('EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_USER', asked),
  ]);
  return new LaborLevels(assignments, hierarchy);
}
