import type { Day } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { maxBy } from 'es-toolkit';
import { type TimeAccount, undefinedIfMissing } from '../account/account';
import { expiration, TimeCacheService } from '../cache/cache';
import { startOf } from '../clock/clock';
import {
  jobCostingLevel,
  laborDistributionLevel,
  lastOrganizationLevel,
  unassigned,
} from '../codes/codes';
import type {
  Booking,
  HierarchyEntry,
  LaborLevelDetail,
  OrgDetails,
  TimePreference,
  UserId,
  WorkDetails,
} from '../records/records';

/** A unit of the organization. */
export interface LaborLevelNode {
  LLDetailID: number;
  DetailName: string;
  /** `null` for a top unit, and `undefined` if the parent is unknown. */
  parent: LaborLevelNode | null | undefined;
  children: LaborLevelNode[];
}

const organizationLevels = Array.from(
  { length: lastOrganizationLevel },
  (_, index) => `LLDetailID${index + 1}` as keyof OrgDetails,
);

/** Picks the organization levels of a record. Missing levels become 0. */
export const orgDetailsOf = (record: Partial<OrgDetails>): OrgDetails =>
  Object.fromEntries(organizationLevels.map((level) => [level, record[level] ?? 0])) as OrgDetails;

/** Returns the id of the deepest unit, or 0 if there is none. */
export const unitOf = (details: OrgDetails): number =>
  organizationLevels.reduce((unit, level) => details[level] || unit, 0);

export const nothingChosen: WorkDetails = {
  LaborLevelDetailID: 0,
  JobCostingDetailID: 0,
  LaborDistributionDetailID: 0,
};

export const workDetailsOf = ({
  LaborLevelDetailID = 0,
  JobCostingDetailID = 0,
  LaborDistributionDetailID = 0,
}: Partial<WorkDetails>): WorkDetails => ({
  LaborLevelDetailID,
  JobCostingDetailID,
  LaborDistributionDetailID,
});

/**
 * True if the work is booked as chosen. Levels without a choice are ignored, as the service fills
 * them in, and so are levels that it doesn't return.
 */
export const isBookedAs = (chosen: WorkDetails, booked: Partial<WorkDetails>): boolean =>
  Object.entries(workDetailsOf(chosen)).every(
    ([level, id]) => id <= 0 || (booked[level as keyof WorkDetails] ?? id) === id,
  );

export const workDetailsOfBooking = (booking: Booking): WorkDetails => ({
  LaborLevelDetailID: unitOf(booking) || unassigned,
  JobCostingDetailID: booking.JCDetailID || unassigned,
  LaborDistributionDetailID: booking.LDDetailID || unassigned,
});

export const workDetailsOfAdjustment = (one: {
  SelectedOrgID: number;
  SelectedJCID: number;
  SelectedLDID: number;
}): WorkDetails => ({
  LaborLevelDetailID: one.SelectedOrgID || unassigned,
  JobCostingDetailID: one.SelectedJCID || unassigned,
  LaborDistributionDetailID: one.SelectedLDID || unassigned,
});

/**
 * Converts work details to a booking for the service. If the unit is the same as `before`, its path
 * is kept, and `levels` isn't needed.
 */
export function bookingOf(
  details: WorkDetails,
  levels: LaborLevels | undefined,
  before?: OrgDetails,
): Booking {
  const {
    LaborLevelDetailID: unit,
    JobCostingDetailID: JCDetailID,
    LaborDistributionDetailID: LDDetailID,
  } = details;
  const hasStayed = before && unitOf(before) === Math.max(unit, 0);
  return {
    ...orgDetailsOf((hasStayed ? before : levels?.pathTo(unit)) ?? {}),
    JCDetailID,
    LDDetailID,
  };
}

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

const atTop = (nodes: ReadonlyMap<number, LaborLevelNode>) =>
  [...nodes.values()].filter((node) => !node.parent);

export const unitsAtTop = (hierarchy: readonly HierarchyEntry[]): LaborLevelNode[] =>
  atTop(nodesOf(hierarchy));

/** The units, jobs and other details that a person's work can be booked on, on one day. */
export class LaborLevels {
  /** Each parent is followed by its children. */
  readonly units: readonly LaborLevelNode[];
  private readonly details: ReadonlyMap<number, LaborLevelDetail>;
  private readonly nodes: ReadonlyMap<number, LaborLevelNode>;

  constructor(
    readonly assignments: readonly LaborLevelDetail[],
    hierarchy: readonly HierarchyEntry[],
  ) {
    // Several levels have an "unassigned" entry. Each screen has its own text for it.
    const named = assignments.filter((detail) => detail.DetailID !== unassigned);
    this.details = new Map(named.map((detail) => [detail.DetailID, detail]));
    // Some services send the names only with the assignments, not in the hierarchy.
    this.nodes = nodesOf(
      hierarchy.map((entry) => ({
        ...entry,
        DetailName: entry.DetailName || this.detail(entry.LLDetailID)?.DetailName,
      })),
    );
    const withAll = (node: LaborLevelNode): LaborLevelNode[] => [
      node,
      ...node.children.flatMap(withAll),
    ];
    this.units = atTop(this.nodes).flatMap(withAll);
  }

  detail(id: number): LaborLevelDetail | undefined {
    return this.details.get(id);
  }

  /** The deepest unit that the person belongs to. */
  get home(): LaborLevelDetail | undefined {
    const own = this.assignments.filter(
      ({ IsHomeLaborLevel, OrdinalPosition = 0 }) =>
        IsHomeLaborLevel && OrdinalPosition <= lastOrganizationLevel,
    );
    return maxBy(own, ({ OrdinalPosition = 0 }) => OrdinalPosition);
  }

  /** Where the person's work is booked by default. */
  get usual(): WorkDetails {
    const own = (level: number) =>
      this.assignments.find((one) => one.OrdinalPosition === level && one.IsHomeLaborLevel)
        ?.DetailID ?? unassigned;
    return {
      LaborLevelDetailID: this.home?.DetailID ?? unassigned,
      JobCostingDetailID: own(jobCostingLevel),
      LaborDistributionDetailID: own(laborDistributionLevel),
    };
  }

  /** A company without departments may still book work on jobs. */
  get isEmpty(): boolean {
    return (
      this.units.length === 0 &&
      !this.isBookedOn(jobCostingLevel) &&
      !this.isBookedOn(laborDistributionLevel)
    );
  }
  private isBookedOn(level: Parameters<LaborLevels['choices']>[0]): boolean {
    return this.choices(level, '').some(({ DetailID }) => DetailID !== unassigned);
  }

  /** The choices for job costing or labor distribution. Empty if work can't stay unassigned. */
  choices(
    level: typeof jobCostingLevel | typeof laborDistributionLevel,
    unassignedLabel: string,
  ): LaborLevelDetail[] {
    const all = this.assignments.filter((one) => one.OrdinalPosition === level);
    if (!all.some((one) => one.DetailID === unassigned)) return [];
    return all.map((one) =>
      one.DetailID === unassigned ? { ...one, DetailName: unassignedLabel } : one,
    );
  }

  /**
   * Returns the name that the company wants to show for a booking: that of the chosen unit, of a
   * parent, or of another kind of detail.
   */
  nameOf(
    { LaborLevelDetailID, JobCostingDetailID, LaborDistributionDetailID }: WorkDetails,
    preference?: Pick<TimePreference, 'DisplayedOrgUnit'>,
  ): string {
    const nameOf = (id: number) => this.detail(id)?.DetailName ?? '';
    // Shows the path if needed, so that employees notice when they work in another branch.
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

  /**
   * Returns the name from `nameOf`, and those of the other details that the company uses. Without
   * departments, there is no unit among them.
   */
  namesOf(
    details: WorkDetails,
    preference: Pick<TimePreference, 'DisplayedOrgUnit'>,
  ): [kind: 'unit' | 'job' | 'distribution', name: string][] {
    const shown = this.shownLevel(preference);
    const has = (level: typeof jobCostingLevel | typeof laborDistributionLevel) =>
      level !== shown && this.isBookedOn(level);
    const nameOf = (id: number) => this.detail(id)?.DetailName ?? '';
    const names: ReturnType<LaborLevels['namesOf']> = [];
    if (this.units.length > 0 || shown > lastOrganizationLevel)
      names.push(['unit', this.nameOf(details, preference)]);
    if (has(jobCostingLevel)) names.push(['job', nameOf(details.JobCostingDetailID)]);
    if (has(laborDistributionLevel))
      names.push(['distribution', nameOf(details.LaborDistributionDetailID)]);
    return names;
  }

  /**
   * Returns the unit's name, with as many of its parents as needed to tell it from others of the
   * same name, such as "Main Street / Shop".
   */
  uniqueNameOf(unit: LaborLevelNode): string {
    let name = unit.DetailName;
    let above = unit.parent;
    let alike = this.units
      .filter((one) => one !== unit && one.DetailName === name)
      .map(({ parent }) => parent);
    while (above && alike.some((parent) => parent !== above)) {
      const { DetailName } = above;
      name = `${DetailName} / ${name}`;
      alike = alike.flatMap((parent) =>
        parent !== above && parent?.DetailName === DetailName ? [parent.parent] : [],
      );
      above = above.parent;
    }
    return name;
  }

  /**
   * Returns the units from the top down to this one. Deeper levels are 0, so that nothing of the
   * previous unit remains.
   */
  pathTo(unit: number): OrgDetails {
    const path = orgDetailsOf({});
    for (let node = this.nodes.get(unit); node; node = node.parent ?? undefined) {
      const level = this.detail(node.LLDetailID)?.OrdinalPosition;
      if (level && level <= lastOrganizationLevel)
        path[`LLDetailID${level}` as keyof OrgDetails] = node.LLDetailID;
    }
    return path;
  }

  private shownLevel({ DisplayedOrgUnit }: Pick<TimePreference, 'DisplayedOrgUnit'>): number {
    return (
      (DisplayedOrgUnit &&
        this.assignments.find((one) => one.LaborLevelID === DisplayedOrgUnit)?.OrdinalPosition) ||
      0
    );
  }

  /** Returns the parent on the given level. If the path is unknown, it returns the unit itself. */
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

/**
 * Cached for some minutes only, as the person may be moved to another unit, even for days in the
 * past. Failures aren't cached.
 */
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
  /** Missing in entries that an older version of the portal has cached. */
  units?: HierarchyEntry[];
}

/**
 * Stored between visits, as large companies have thousands of units. A company without departments
 * may not have these operations at all.
 */
async function load(account: TimeAccount, day: Day): Promise<LaborLevels> {
  const cache = inject(TimeCacheService);
  const owner = [account.caid, account.userGuid];
  // The cache has one entry for each day of the month, as timesheets load several days at once. A
  // new month replaces the old entries, so that there are never more than 31.
  const place = [day.slice(8)];
  const known = await cache.getCacheItem<Known>('LABOR_LEVELS', owner, place);
  if (known?.day === day && known.units) return new LaborLevels(known.assignments, known.units);

  const EffectiveDate = startOf(day);
  const [assignments, units] = await Promise.all([
    account
      .rows('EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_DATE', { EffectiveDate })
      .catch(undefinedIfMissing),
    account
      .rows('EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_DATE', { EffectiveDate })
      .catch(undefinedIfMissing),
  ]);
  if (!assignments || !units) return new LaborLevels(assignments ?? [], units ?? []);
  // The cache has logged the error. The page works without it.
  cache
    .setCacheItem('LABOR_LEVELS', { day, assignments, units } satisfies Known, owner, place)
    .catch(() => undefined);
  return new LaborLevels(assignments, units);
}

/** Returns what an employee's work can be booked on, for managers who plan or correct it. */
export async function readWorkerLevels(
  account: TimeAccount,
  UserId: UserId,
  day: Day,
): Promise<LaborLevels> {
  const asked = { UserId, ApplyToDate: startOf(day) };
  const [assignments, hierarchy] = await Promise.all([
    account.rows('EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_USER', asked),
    account.rows('EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_USER', asked),
  ]);
  return new LaborLevels(assignments, hierarchy);
}
