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
import { lastSecond } from '../wall-clock';

interface Unit extends HierarchyEntry {
  /** 1 is the company itself. */
  level: number;
}

export function unitOf(details: Partial<OrgDetails>): number {
  const units = Array.from(
    { length: lastOrganizationLevel },
    (_, index) => details[`LLDetailID${index + 1}` as keyof OrgDetails],
  );
  return units.findLast((unit) => unit) ?? 0;
}
export const workDetailsOf = (record: WorkDetails): WorkDetails =>
  pick(record, ['LaborLevelDetailID', 'JobCostingDetailID', 'LaborDistributionDetailID']);
export const workDetailsOfBooking = (booking: Booking): WorkDetails => ({
  LaborLevelDetailID: unitOf(booking) || unassigned,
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
interface Charge {
  id: string;
  name: string;
  endDate?: { day: Day };
}
/** Converts the ids to the numbers of the time service: "J12" becomes 14000012. */
const numbered = (level: number, charges: readonly Charge[]): LaborLevelDetail[] =>
  charges.length === 0
    ? []
    : [
        detail(level, unassigned, 'Unassigned'),
        ...charges.map(({ id, name, endDate }) => ({
          ...detail(level, level * 1_000_000 + Number(id.slice(1)), name),
          ...(endDate && { DetailEndDate: lastSecond(endDate.day) }),
        })),
      ];

const colors = ['0D6266', '8F5200', '245F9E', '7A3E9D'];
export const colorOf = (unit: number): string => colors[unit % colors.length]!;

/** The units, jobs and labor assignments that a company's work can be booked on. */
export class LaborLevelBook {
  private made:
    | {
        of: Company['units'];
        units: readonly Unit[];
        byId: ReadonlyMap<number, Unit>;
        ends: ReadonlyMap<number, WallClock>;
      }
    | undefined;
  private readonly endOfOven: WallClock | undefined;

  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {
    if (company.caid === bakery) this.endOfOven = lastSecond(addDays(company.today, weeksLeft * 7));
  }

  /** The company's current units. They are calculated again if the company has changed them. */
  private get known() {
    const of = this.company.units;
    if (this.made?.of !== of) {
      const units = of.map(({ id, name, above, level }) => ({
        LLDetailID: id,
        DetailName: name,
        parent: above ? { LLDetailID: above.id } : null,
        level,
      }));
      const ended = of.flatMap(({ id, lastDay }) =>
        lastDay ? [[id, lastSecond(lastDay)] as const] : [],
      );
      const ends = new Map([
        ...(this.endOfOven ? [[ovenOfOtherShop, this.endOfOven] as const] : []),
        ...ended,
      ]);
      this.made = { of, units, byId: new Map(units.map((unit) => [unit.LLDetailID, unit])), ends };
    }
    return this.made;
  }
  get units(): readonly Unit[] {
    return this.known.units;
  }
  private get byId(): ReadonlyMap<number, Unit> {
    return this.known.byId;
  }

  /** The company's jobs and labor assignments, without those that had ended before this day. */
  private others(day: Day = ''): LaborLevelDetail[] {
    const { jobs, laborAssignments } = this.world.book('company', this.company);
    const [ofJobs, ofLabor] = [jobs, laborAssignments].map((allDetails) =>
      allDetails.chargesBetween(day, endOfTime),
    );
    return [...numbered(jobCostingLevel, ofJobs!), ...numbered(laborDistributionLevel, ofLabor!)];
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
  placeOf = ({ DetailName, parent }: Unit): string =>
    `${this.byId.get(parent?.LLDetailID ?? 0)?.DetailName}, ${DetailName}`;

  /** Returns where an employee's work is booked by default. */
  usualFor = (person: Person): WorkDetails => ({
    LaborLevelDetailID: this.homeOf(person).LLDetailID,
    JobCostingDetailID: unassigned,
    LaborDistributionDetailID: unassigned,
  });

  /** Returns where work is booked: on the chosen details, and by default for the rest. */
  placeFor(person: Person, chosen: WorkDetails): WorkDetails {
    const usual = this.usualFor(person);
    return {
      LaborLevelDetailID:
        chosen.LaborLevelDetailID > 0 ? chosen.LaborLevelDetailID : usual.LaborLevelDetailID,
      JobCostingDetailID: chosen.JobCostingDetailID || usual.JobCostingDetailID,
      LaborDistributionDetailID:
        chosen.LaborDistributionDetailID || usual.LaborDistributionDetailID,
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
    return this.all(
      new Set(this.pathTo(this.homeOf(person).LLDetailID).map((unit) => unit.LLDetailID)),
      day,
    );
  }

  /** `home` has the ids of the employee's own units. */
  all(home: ReadonlySet<number> = new Set(), day?: Day): LaborLevelDetail[] {
    const { ends } = this.known;
    const own = this.units.map(({ LLDetailID, DetailName, level }) => ({
      DetailID: LLDetailID,
      DetailName,
      LaborLevelID: level,
      OrdinalPosition: level,
      IsHomeLaborLevel: home.has(LLDetailID),
      PayrollClientID: Number(this.company.clientId),
      ...(ends.has(LLDetailID) && { DetailEndDate: ends.get(LLDetailID) }),
    }));
    return [...own, ...this.others(day)];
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
    const ofUnit = this.known.ends.get(unit) ?? [];
    const others = job > 0 || labor > 0 ? this.others() : [];
    return others
      .flatMap((one) => ([job, labor].includes(one.DetailID) && one.DetailEndDate) || [])
      .concat(ofUnit)
      .sort()[0];
  }

  /** Returns the name of a job or labor assignment. Empty for "unassigned". */
  nameOf = (level: number, id: number): string =>
    id > 0
      ? (this.others().find((one) => one.OrdinalPosition === level && one.DetailID === id)
          ?.DetailName ?? '')
      : '';
  hasUnit = (id: number) => this.byId.has(id);
  hasDetail = (level: number, id: number) =>
    this.others().some((one) => one.OrdinalPosition === level && one.DetailID === id);
}
