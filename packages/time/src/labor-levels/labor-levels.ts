import type { Day } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { maxBy } from 'es-toolkit';
import { type TimeAccount, undefinedIfMissing } from '../account/account';
import { expiration, TimeCacheService } from '../cache/cache';
import { dayStartWallClock } from '../clock/clock';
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

/** `unitIds` are the units from the highest level down. */
export const orgDetailsOfPath = (unitIds: readonly number[]): OrgDetails => {
  const idByLevel = unitIds.map((id, index) => [`LLDetailID${index + 1}`, id]);
  return orgDetailsOf(Object.fromEntries(idByLevel));
};

/** Returns the id of the deepest unit, or 0 if there is none. */
export const unitIdOf = (details: OrgDetails): number =>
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
  LaborLevelDetailID: unitIdOf(booking) || unassigned,
  JobCostingDetailID: booking.JCDetailID || unassigned,
  LaborDistributionDetailID: booking.LDDetailID || unassigned,
});

export const workDetailsOfAdjustment = (adjustment: {
  SelectedOrgID: number;
  SelectedJCID: number;
  SelectedLDID: number;
}): WorkDetails => ({
  LaborLevelDetailID: adjustment.SelectedOrgID || unassigned,
  JobCostingDetailID: adjustment.SelectedJCID || unassigned,
  LaborDistributionDetailID: adjustment.SelectedLDID || unassigned,
});

/**
 * Converts work details to a booking for the service. If the unit is still that of `pathBefore`,
 * this path is kept, and `levels` isn't needed.
 */
export function bookingOf(
  details: WorkDetails,
  levels: LaborLevels | undefined,
  pathBefore?: OrgDetails,
): Booking {
  const {
    LaborLevelDetailID: unit,
    JobCostingDetailID: JCDetailID,
    LaborDistributionDetailID: LDDetailID,
  } = details;
  const isSameUnit = pathBefore && unitIdOf(pathBefore) === Math.max(unit, 0);
  const path = isSameUnit ? pathBefore : levels?.pathTo(unit);
  return {
    ...orgDetailsOf(path ?? {}),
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

const topNodesIn = (nodes: ReadonlyMap<number, LaborLevelNode>) =>
  [...nodes.values()].filter((node) => !node.parent);

export const unitsAtTop = (hierarchy: readonly HierarchyEntry[]): LaborLevelNode[] =>
  topNodesIn(nodesOf(hierarchy));

/** A level besides the organization on which companies can book work. */
export type CostLevel = typeof jobCostingLevel | typeof laborDistributionLevel;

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
    const details = assignments.filter(({ DetailID }) => DetailID !== unassigned);
    this.details = new Map(details.map((detail) => [detail.DetailID, detail]));
    // Some services send the names only with the assignments, not in the hierarchy.
    const namedHierarchy = hierarchy.map((entry) => ({
      ...entry,
      DetailName: entry.DetailName || this.detail(entry.LLDetailID)?.DetailName,
    }));
    this.nodes = nodesOf(namedHierarchy);
    const withDescendants = (node: LaborLevelNode): LaborLevelNode[] => [
      node,
      ...node.children.flatMap(withDescendants),
    ];
    this.units = topNodesIn(this.nodes).flatMap(withDescendants);
  }

  detail(id: number): LaborLevelDetail | undefined {
    return this.details.get(id);
  }

  /** The deepest unit that the person belongs to. */
  get homeUnit(): LaborLevelDetail | undefined {
    const homeUnits = this.assignments.filter(
      ({ IsHomeLaborLevel, OrdinalPosition = 0 }) =>
        IsHomeLaborLevel && OrdinalPosition <= lastOrganizationLevel,
    );
    return maxBy(homeUnits, ({ OrdinalPosition = 0 }) => OrdinalPosition);
  }

  /** Where the person's work is booked by default. */
  get usualWorkDetails(): WorkDetails {
    const homeIdOn = (level: CostLevel): number => {
      const detail = this.assignments.find(
        ({ OrdinalPosition, IsHomeLaborLevel }) => OrdinalPosition === level && IsHomeLaborLevel,
      );
      return detail?.DetailID ?? unassigned;
    };
    return {
      LaborLevelDetailID: this.homeUnit?.DetailID ?? unassigned,
      JobCostingDetailID: homeIdOn(jobCostingLevel),
      LaborDistributionDetailID: homeIdOn(laborDistributionLevel),
    };
  }

  /** A company without departments may still book work on jobs. */
  get isEmpty(): boolean {
    return (
      this.units.length === 0 &&
      !this.isUsed(jobCostingLevel) &&
      !this.isUsed(laborDistributionLevel)
    );
  }
  /** True if the company books work on this level. */
  private isUsed(level: CostLevel): boolean {
    return this.choices(level, '').some(({ DetailID }) => DetailID !== unassigned);
  }

  /** The choices for job costing or labor distribution. Empty if work can't stay unassigned. */
  choices(level: CostLevel, unassignedLabel: string): LaborLevelDetail[] {
    const details = this.assignments.filter(({ OrdinalPosition }) => OrdinalPosition === level);
    const isUnassigned = ({ DetailID }: LaborLevelDetail) => DetailID === unassigned;
    if (!details.some(isUnassigned)) return [];
    return details.map((detail) =>
      isUnassigned(detail) ? { ...detail, DetailName: unassignedLabel } : detail,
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
    if (!preference?.DisplayedOrgUnit) return this.unitNameOf(LaborLevelDetailID);
    const shownLevel = this.shownLevel(preference);
    if (shownLevel === jobCostingLevel) return this.detailNameOf(JobCostingDetailID);
    if (shownLevel === laborDistributionLevel) return this.detailNameOf(LaborDistributionDetailID);
    if (shownLevel === 0) return '';
    return this.unitNameOf(this.parentOn(shownLevel, LaborLevelDetailID));
  }
  private detailNameOf(id: number): string {
    return this.detail(id)?.DetailName ?? '';
  }
  /** Includes the path if needed, so that employees notice when they work in another branch. */
  private unitNameOf(id: number): string {
    const unit = this.nodes.get(id);
    const uniqueName = unit && this.uniqueNameOf(unit);
    return uniqueName && uniqueName !== unit.DetailName ? uniqueName : this.detailNameOf(id);
  }

  /**
   * Returns the name from `nameOf`, and those of the other details that the company uses. Without
   * departments, there is no unit among them.
   */
  namesOf(
    details: WorkDetails,
    preference: Pick<TimePreference, 'DisplayedOrgUnit'>,
  ): [kind: 'unit' | 'job' | 'distribution', name: string][] {
    const shownLevel = this.shownLevel(preference);
    const isMissing = (level: CostLevel) => level !== shownLevel && this.isUsed(level);
    const names: ReturnType<LaborLevels['namesOf']> = [];
    if (this.units.length > 0 || shownLevel > lastOrganizationLevel)
      names.push(['unit', this.nameOf(details, preference)]);
    if (isMissing(jobCostingLevel))
      names.push(['job', this.detailNameOf(details.JobCostingDetailID)]);
    if (isMissing(laborDistributionLevel))
      names.push(['distribution', this.detailNameOf(details.LaborDistributionDetailID)]);
    return names;
  }

  /**
   * Returns the unit's name, with as many of its parents as needed to tell it from others of the
   * same name, such as "Main Street / Shop".
   */
  uniqueNameOf(unit: LaborLevelNode): string {
    let name = unit.DetailName;
    let { parent } = unit;
    const namesakes = this.units.filter((one) => one !== unit && one.DetailName === name);
    // The parents of all units that have the same path so far.
    let otherParents = namesakes.map((one) => one.parent);
    while (parent && otherParents.some((other) => other !== parent)) {
      const { DetailName } = parent;
      name = `${DetailName} / ${name}`;
      const stillAlike = otherParents.filter(
        (other) => other !== parent && other?.DetailName === DetailName,
      );
      otherParents = stillAlike.map((other) => other!.parent);
      ({ parent } = parent);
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

  /** Returns the level whose name the company wants to show, or 0 if it has none. */
  private shownLevel({ DisplayedOrgUnit }: Pick<TimePreference, 'DisplayedOrgUnit'>): number {
    if (!DisplayedOrgUnit) return 0;
    const detail = this.assignments.find(({ LaborLevelID }) => LaborLevelID === DisplayedOrgUnit);
    return detail?.OrdinalPosition ?? 0;
  }

  /** Returns the unit's parent on this level, or the unit itself if its path is unknown. */
  private parentOn(level: number, unitId: number): number {
    let id = unitId;
    while ((this.detail(id)?.OrdinalPosition ?? 0) > level) {
      const { parent } = this.nodes.get(id) ?? {};
      if (parent === null) break;
      if (!parent || !this.detail(parent.LLDetailID)) return unitId;
      id = parent.LLDetailID;
    }
    return id;
  }
}

type LevelsByDay = Map<Day, { levels: Promise<LaborLevels>; since: number }>;
const loadedLevels = new WeakMap<TimeAccount, LevelsByDay>();

/**
 * Cached for some minutes only, as the person may be moved to another unit, even for days in the
 * past. Failures aren't cached.
 */
export function loadLaborLevels(account: TimeAccount, day: Day): Promise<LaborLevels> {
  const levelsByDay: LevelsByDay = loadedLevels.get(account) ?? new Map();
  loadedLevels.set(account, levelsByDay);
  const cachedLevels = levelsByDay.get(day);
  if (cachedLevels && Date.now() - cachedLevels.since < expiration) return cachedLevels.levels;
  const levels = loadLevels(account, day);
  levelsByDay.set(day, { levels, since: Date.now() });
  levels.catch(() => levelsByDay.delete(day));
  return levels;
}

interface StoredLevels {
  day: Day;
  assignments: LaborLevelDetail[];
  /** Missing in entries that an older version of the portal has cached. */
  units?: HierarchyEntry[];
}

/**
 * Stored between visits, as large companies have thousands of units. A company without departments
 * may not have these operations at all.
 */
async function loadLevels(account: TimeAccount, day: Day): Promise<LaborLevels> {
  const cache = inject(TimeCacheService);
  const owner = [account.caid, account.userGuid];
  // The cache has one entry for each day of the month, as timesheets load several days at once. A
  // new month replaces the old entries, so that there are never more than 31.
  const dayOfMonth = [day.slice(8)];
  const stored = await cache.getCacheItem<StoredLevels>('LABOR_LEVELS', owner, dayOfMonth);
  if (stored?.day === day && stored.units) return new LaborLevels(stored.assignments, stored.units);

  const EffectiveDate = dayStartWallClock(day);
  const [assignments, units] = await Promise.all([
    account
      .rows('EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_DATE', { EffectiveDate })
      .catch(undefinedIfMissing),
    account
      .rows('EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_DATE', { EffectiveDate })
      .catch(undefinedIfMissing),
  ]);
  if (!assignments || !units) return new LaborLevels(assignments ?? [], units ?? []);
  const newlyStored: StoredLevels = { day, assignments, units };
  // If this fails, the cache logs the error. The page works without it.
  cache.setCacheItem('LABOR_LEVELS', newlyStored, owner, dayOfMonth).catch(() => undefined);
  return new LaborLevels(assignments, units);
}

/** Returns what an employee's work can be booked on, for managers who plan or correct it. */
export async function readWorkerLevels(
  account: TimeAccount,
  UserId: UserId,
  day: Day,
): Promise<LaborLevels> {
  const query = { UserId, ApplyToDate: dayStartWallClock(day) };
  const [assignments, hierarchy] = await Promise.all([
    account.rows('EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_USER', query),
    account.rows('EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_USER', query),
  ]);
  return new LaborLevels(assignments, hierarchy);
}
