import { addDays, type Day } from '@vandrel/core/day';
import type { Company, Person, World } from '@vandrel/sandbox/world';
import { pick } from 'es-toolkit';
import { jobCostingLevel, laborDistributionLevel, lastOrganizationLevel, unassigned } from '../../src/codes/codes';
import type { Booking, HierarchyEntry, LaborLevelDetail, OrgDetails, WallClock, WorkDetails } from '../../src/records/records';
import { bakery } from '../schedules/usual';
import { lastSecond } from '../wall-clock';

interface Unit extends HierarchyEntry {
  /** 1 is the company itself. */
  level: number;
}

/** The deepest of the units that a record names. 0 for none. */
export function unitOf(details: Partial<OrgDetails>): number {
  const units = Array.from({ length: lastOrganizationLevel }, (_, at) => details[`LLDetailID${at + 1}` as keyof OrgDetails]);
  return units.findLast((unit) => unit) ?? 0;
}
/** Of a record that has more to say, where it is booked. */
export const workDetailsOf = (record: WorkDetails): WorkDetails =>
  pick(record, ['LaborLevelDetailID', 'JobCostingDetailID', 'LaborDistributionDetailID']);
/** The same of one that names the units level by level. */
export const workDetailsOfBooking = (booking: Booking): WorkDetails => ({
  LaborLevelDetailID: unitOf(booking) || unassigned,
  JobCostingDetailID: booking.JCDetailID,
  LaborDistributionDetailID: booking.LDDetailID,
});

const endOfTime = '9999-12-31';
/** Nobody has worked there for a while. */
const ovenOfOtherShop = 121;
/** Until the shop gives it up. */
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
/** Time knows them by numbers of its own: "J12" is 14000012. */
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
/** Each unit has one of these. */
export const colorOf = (unit: number): string => colors[unit % colors.length]!;

/** Where the work of a company can be booked. */
export class LaborLevelBook {
  private made:
    | { of: Company['units']; units: readonly Unit[]; byId: ReadonlyMap<number, Unit>; ends: ReadonlyMap<number, WallClock> }
    | undefined;
  private readonly endOfOven: WallClock | undefined;

  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {
    if (company.caid === bakery) this.endOfOven = lastSecond(addDays(company.today, weeksLeft * 7));
  }

  /** As the company has them by now. */
  private get known() {
    const of = this.company.units;
    if (this.made?.of !== of) {
      const units = of.map(({ id, name, above, level }) => ({
        LLDetailID: id,
        DetailName: name,
        parent: above ? { LLDetailID: above.id } : null,
        level,
      }));
      const ended = of.flatMap(({ id, lastDay }) => (lastDay ? [[id, lastSecond(lastDay)] as const] : []));
      const ends = new Map([...(this.endOfOven ? [[ovenOfOtherShop, this.endOfOven] as const] : []), ...ended]);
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

  /** Jobs and labor assignments, as the company has them, without those that had ended by the day. */
  private others(day: Day = ''): LaborLevelDetail[] {
    const { jobs, laborAssignments } = this.world.book('company', this.company);
    const [ofJobs, ofLabor] = [jobs, laborAssignments].map((allDetails) => allDetails.chargesBetween(day, endOfTime));
    return [...numbered(jobCostingLevel, ofJobs!), ...numbered(laborDistributionLevel, ofLabor!)];
  }

  homeOf = ({ unit }: Person): Unit => this.byId.get(unit.id)!;

  /** From the top down. */
  pathTo(id: number): Unit[] {
    const unit = this.byId.get(id);
    return unit ? [...this.pathTo(unit.parent?.LLDetailID ?? unassigned), unit] : [];
  }

  fullNameOf = (id: number): string =>
    this.pathTo(id)
      .map(({ DetailName }) => DetailName)
      .join(' > ');

  /** "Main Street, Bakery": units of one name are in several places. */
  placeOf = ({ DetailName, parent }: Unit): string => `${this.byId.get(parent?.LLDetailID ?? 0)?.DetailName}, ${DetailName}`;

  /** On what a person's work is booked unless they say otherwise. */
  usualFor = (person: Person): WorkDetails => ({
    LaborLevelDetailID: this.homeOf(person).LLDetailID,
    JobCostingDetailID: unassigned,
    LaborDistributionDetailID: unassigned,
  });

  /** The same where they have said so, or somebody for them. */
  placeFor(person: Person, chosen: WorkDetails): WorkDetails {
    const usual = this.usualFor(person);
    return {
      LaborLevelDetailID: chosen.LaborLevelDetailID > 0 ? chosen.LaborLevelDetailID : usual.LaborLevelDetailID,
      JobCostingDetailID: chosen.JobCostingDetailID || usual.JobCostingDetailID,
      LaborDistributionDetailID: chosen.LaborDistributionDetailID || usual.LaborDistributionDetailID,
    };
  }

  unitFor = (person: Person, { LaborLevelDetailID }: WorkDetails): Unit => this.byId.get(LaborLevelDetailID) ?? this.homeOf(person);

  /** As a stretch of time names it, level by level. */
  detailsOf(id: number): OrgDetails {
    const path = this.pathTo(id);
    const levels = Array.from({ length: lastOrganizationLevel }, (_, at) => at + 1);
    const idOn = (level: number) => path.find((unit) => unit.level === level)?.LLDetailID ?? 0;
    return Object.fromEntries(levels.map((level) => [`LLDetailID${level}`, idOn(level)])) as unknown as OrgDetails;
  }

  /** As an entry of a time card names it. */
  bookingOf = ({ LaborLevelDetailID, JobCostingDetailID: JCDetailID, LaborDistributionDetailID: LDDetailID }: WorkDetails): Booking => ({
    ...this.detailsOf(LaborLevelDetailID),
    JCDetailID,
    LDDetailID,
  });

  assignmentsOf(person: Person, day: Day): LaborLevelDetail[] {
    return this.all(new Set(this.pathTo(this.homeOf(person).LLDetailID).map((unit) => unit.LLDetailID)), day);
  }

  /** `home`: the units that are somebody's own. */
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

  /** As it travels. */
  get hierarchy(): HierarchyEntry[] {
    return this.units.map(({ level: _level, ...unit }) => unit);
  }
  /** The last moment for which work can be booked somewhere, if there is one. */
  endOf(place: WorkDetails): WallClock | undefined {
    const { LaborLevelDetailID: unit, JobCostingDetailID: job, LaborDistributionDetailID: labor } = place;
    const ofUnit = this.known.ends.get(unit) ?? [];
    const others = job > 0 || labor > 0 ? this.others() : [];
    return others
      .flatMap((one) => ([job, labor].includes(one.DetailID) && one.DetailEndDate) || [])
      .concat(ofUnit)
      .sort()[0];
  }

  /** Of a job or a labor assignment. None for "unassigned". */
  nameOf = (level: number, id: number): string =>
    id > 0 ? (this.others().find((one) => one.OrdinalPosition === level && one.DetailID === id)?.DetailName ?? '') : '';
  hasUnit = (id: number) => this.byId.has(id);
  hasDetail = (level: number, id: number) => this.others().some((one) => one.OrdinalPosition === level && one.DetailID === id);
}
