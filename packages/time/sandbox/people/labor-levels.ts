import { addDays, type Day } from '@vandrel/core/day';
import type { Company, Person, World } from '@vandrel/sandbox/world';
import { pick } from 'es-toolkit';
import {
  jobCostingLevel,
  laborDistributionLevel,
  lastOrganizationLevel,
  unassigned,
} from '../../src/codes/codes';
import type {
  Booking,
  HierarchyEntry,
  LaborLevelDetail,
  OrgDetails,
  WallClock,
  WorkDetails,
} from '../../src/records/records';
import { bakery } from '../schedules/usual';
import { lastSecondWallClock } from '../wall-clock';

interface Unit extends HierarchyEntry {
  /** 1 is the company itself. */
  level: number;
}

export function unitIdOf(details: Partial<OrgDetails>): number {
  const units = Array.from(
    { length: lastOrganizationLevel },
    (_, index) => details[`LLDetailID${index + 1}` as keyof OrgDetails],
  );
  return units.findLast((unit) => unit) ?? 0;
}
export const workDetailsOf = (record: WorkDetails): WorkDetails =>
  pick(record, ['LaborLevelDetailID', 'JobCostingDetailID', 'LaborDistributionDetailID']);
export const workDetailsOfBooking = (booking: Booking): WorkDetails => ({
  LaborLevelDetailID: unitIdOf(booking) || unassigned,
  JobCostingDetailID: booking.JCDetailID,
  LaborDistributionDetailID: booking.LDDetailID,
});

const endOfTime = '9999-12-31';
/** A unit in which nobody has worked for a while. */
const ovenOfOtherShop = 121;
/** The number of weeks until this unit closes. */
const weeksLeft = 3;
const detail = (LaborLevelID: number, DetailID: number, DetailName: string): LaborLevelDetail => ({
  DetailID,
  DetailName,
  LaborLevelID,
  OrdinalPosition: LaborLevelID,
  IsHomeLaborLevel: DetailID === unassigned,
});
interface JobOrAssignment {
  id: string;
  name: string;
  endDate?: { day: Day };
}
/** Converts the ids to the numbers of the time service: "J12" becomes 14000012. */
function detailsFrom(
  level: number,
  jobsOrAssignments: readonly JobOrAssignment[],
): LaborLevelDetail[] {
  if (jobsOrAssignments.length === 0) return [];
  const details = jobsOrAssignments.map(({ id, name, endDate }) => ({
    ...detail(level, level * 1_000_000 + Number(id.slice(1)), name),
    ...(endDate && { DetailEndDate: lastSecondWallClock(endDate.day) }),
  }));
  return [detail(level, unassigned, 'Unassigned'), ...details];
}

const colors = ['0D6266', '8F5200', '245F9E', '7A3E9D'];
export const colorOf = (unit: number): string => colors[unit % colors.length]!;

/** The units, jobs and labor assignments that a company's work can be booked on. */
export class LaborLevelBook {
  private cache:
    | {
        companyUnits: Company['units'];
        units: readonly Unit[];
        byId: ReadonlyMap<number, Unit>;
        /** The last moment of each unit that closes. */
        ends: ReadonlyMap<number, WallClock>;
      }
    | undefined;
  private readonly endOfOven: WallClock | undefined;

  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {
    if (company.caid === bakery)
      this.endOfOven = lastSecondWallClock(addDays(company.today, weeksLeft * 7));
  }

  /** The company's current units. They are calculated again if the company has changed them. */
  private get current() {
    const { units: companyUnits } = this.company;
    if (this.cache?.companyUnits === companyUnits) return this.cache;
    const units = companyUnits.map(({ id, name, above, level }) => ({
      LLDetailID: id,
      DetailName: name,
      parent: above ? { LLDetailID: above.id } : null,
      level,
    }));
    const byId = new Map(units.map((unit) => [unit.LLDetailID, unit]));
    const ends = new Map<number, WallClock>();
    if (this.endOfOven) ends.set(ovenOfOtherShop, this.endOfOven);
    for (const { id, lastDay } of companyUnits)
      if (lastDay) ends.set(id, lastSecondWallClock(lastDay));
    this.cache = { companyUnits, units, byId, ends };
    return this.cache;
  }
  get units(): readonly Unit[] {
    return this.current.units;
  }
  private get byId(): ReadonlyMap<number, Unit> {
    return this.current.byId;
  }

  /** The company's jobs and labor assignments, without those that had ended before this day. */
  private jobsAndAssignments(day: Day = ''): LaborLevelDetail[] {
    const { jobs, laborAssignments } = this.world.book('company', this.company);
    return [
      ...detailsFrom(jobCostingLevel, jobs.validBetween(day, endOfTime)),
      ...detailsFrom(laborDistributionLevel, laborAssignments.validBetween(day, endOfTime)),
    ];
  }

  homeOf = ({ unit }: Person): Unit => this.byId.get(unit.id)!;

  /** Returns the unit with all its parents, from the top down. */
  pathTo(id: number): Unit[] {
    const unit = this.byId.get(id);
    return unit ? [...this.pathTo(unit.parent?.LLDetailID ?? unassigned), unit] : [];
  }

  fullNameOf = (id: number): string =>
    this.pathTo(id)
      .map(({ DetailName }) => DetailName)
      .join(' > ');

  /**
   * The name with that of the parent, such as "Main Street, Bakery", as several units may have the
   * same name.
   */
  nameWithParentOf = ({ DetailName, parent }: Unit): string =>
    `${this.byId.get(parent?.LLDetailID ?? 0)?.DetailName}, ${DetailName}`;

  /** Returns where an employee's work is booked by default. */
  defaultPlaceOf = (person: Person): WorkDetails => ({
    LaborLevelDetailID: this.homeOf(person).LLDetailID,
    JobCostingDetailID: unassigned,
    LaborDistributionDetailID: unassigned,
  });

  /** Returns where work is booked: on the chosen details, and by default for the rest. */
  placeFor(person: Person, chosen: WorkDetails): WorkDetails {
    const defaultPlace = this.defaultPlaceOf(person);
    return {
      LaborLevelDetailID:
        chosen.LaborLevelDetailID > 0 ? chosen.LaborLevelDetailID : defaultPlace.LaborLevelDetailID,
      JobCostingDetailID: chosen.JobCostingDetailID || defaultPlace.JobCostingDetailID,
      LaborDistributionDetailID:
        chosen.LaborDistributionDetailID || defaultPlace.LaborDistributionDetailID,
    };
  }

  unitFor = (person: Person, { LaborLevelDetailID }: WorkDetails): Unit =>
    this.byId.get(LaborLevelDetailID) ?? this.homeOf(person);

  /** Returns a unit's path by level, as entries of a time card contain it. */
  detailsOf(id: number): OrgDetails {
    const path = this.pathTo(id);
    const levels = Array.from({ length: lastOrganizationLevel }, (_, index) => index + 1);
    const idOn = (level: number) => path.find((unit) => unit.level === level)?.LLDetailID ?? 0;
    return Object.fromEntries(
      levels.map((level) => [`LLDetailID${level}`, idOn(level)]),
    ) as unknown as OrgDetails;
  }

  /** Returns the booking in the format of time card entries. */
  bookingOf = ({
    LaborLevelDetailID,
    JobCostingDetailID: JCDetailID,
    LaborDistributionDetailID: LDDetailID,
  }: WorkDetails): Booking => ({
    ...this.detailsOf(LaborLevelDetailID),
    JCDetailID,
    LDDetailID,
  });

  assignmentsOf(person: Person, day: Day): LaborLevelDetail[] {
    const ownUnits = this.pathTo(this.homeOf(person).LLDetailID);
    return this.allDetails(new Set(ownUnits.map((unit) => unit.LLDetailID)), day);
  }

  allDetails(ownUnitIds: ReadonlySet<number> = new Set(), day?: Day): LaborLevelDetail[] {
    const { ends } = this.current;
    const units = this.units.map(({ LLDetailID, DetailName, level }) => ({
      DetailID: LLDetailID,
      DetailName,
      LaborLevelID: level,
      OrdinalPosition: level,
      IsHomeLaborLevel: ownUnitIds.has(LLDetailID),
      PayrollClientID: Number(this.company.clientId),
      ...(ends.has(LLDetailID) && { DetailEndDate: ends.get(LLDetailID) }),
    }));
    return [...units, ...this.jobsAndAssignments(day)];
  }

  get hierarchy(): HierarchyEntry[] {
    return this.units.map(({ level: _level, ...unit }) => unit);
  }
  /** Returns the last moment at which work can be booked there. Undefined if there is no end. */
  endOf(place: WorkDetails): WallClock | undefined {
    const {
      LaborLevelDetailID: unit,
      JobCostingDetailID: job,
      LaborDistributionDetailID: labor,
    } = place;
    const endOfUnit = this.current.ends.get(unit);
    const jobsAndAssignments = job > 0 || labor > 0 ? this.jobsAndAssignments() : [];
    const chosenDetails = jobsAndAssignments.filter(
      ({ DetailID }) => DetailID === job || DetailID === labor,
    );
    const ends = [...chosenDetails.map(({ DetailEndDate }) => DetailEndDate), endOfUnit];
    return ends.filter((end) => end !== undefined).sort()[0];
  }

  /** Returns a job or a labor assignment. */
  private findDetail = (level: number, id: number): LaborLevelDetail | undefined =>
    this.jobsAndAssignments().find((one) => one.OrdinalPosition === level && one.DetailID === id);
  /** Returns the name of a job or labor assignment. Empty for "unassigned". */
  nameOf = (level: number, id: number): string =>
    (id > 0 && this.findDetail(level, id)?.DetailName) || '';
  hasUnit = (id: number) => this.byId.has(id);
  hasDetail = (level: number, id: number) => this.findDetail(level, id) !== undefined;
}
