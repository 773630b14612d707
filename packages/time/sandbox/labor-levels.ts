import type { Day } from '@vandrel/core/day';
import type { Company, Person, World } from '@vandrel/sandbox/world';
import { jobCostingLevel, laborDistributionLevel, lastOrganizationLevel, unassigned } from '../src/codes/codes';
import type { Booking, HierarchyEntry, LaborLevelDetail, OrgDetails, WorkDetails } from '../src/records/records';

interface Unit extends HierarchyEntry {
  /** 1 is the company itself. */
  level: number;
}

const endOfTime = '9999-12-31';
const detail = (LaborLevelID: number, DetailID: number, DetailName: string): LaborLevelDetail => ({
  DetailID,
  DetailName,
  LaborLevelID,
  OrdinalPosition: LaborLevelID,
  IsHomeLaborLevel: DetailID === unassigned,
});
/** Time knows them by numbers of its own: "J12" is 14000012. */
const numbered = (level: number, charges: readonly { id: string; name: string }[]): LaborLevelDetail[] =>
  charges.length === 0
    ? []
    : [
        detail(level, unassigned, 'Unassigned'),
        ...charges.map(({ id, name }) => detail(level, level * 1_000_000 + Number(id.slice(1)), name)),
      ];

/** Where the work of a company can be booked. */
export class LaborLevelBook {
  readonly units: readonly Unit[];
  private readonly byId: ReadonlyMap<number, Unit>;

  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {
    this.units = company.units.map(({ id, name, above, level }) => ({
      LLDetailID: id,
      DetailName: name,
      parent: above ? { LLDetailID: above.id } : null,
      level,
    }));
    this.byId = new Map(this.units.map((unit) => [unit.LLDetailID, unit]));
  }

  /** Jobs and labor assignments, as the company has them, without those that had ended by the day. */
  private others(day: Day = ''): LaborLevelDetail[] {
    const { jobs, laborAssignments } = this.world.book('company', this.company);
    const [ofJobs, ofLabor] = [jobs, laborAssignments].map((all) => all.openFrom(day, endOfTime));
    return [...numbered(jobCostingLevel, ofJobs!), ...numbered(laborDistributionLevel, ofLabor!)];
  }

  homeOf = ({ unit }: Person): Unit => this.byId.get(unit.id)!;

  /** From the top down. */
  pathTo(id: number): Unit[] {
    const unit = this.byId.get(id);
    return unit ? [...this.pathTo(unit.parent?.LLDetailID ?? unassigned), unit] : [];
  }

  /** "Main Street, Bakery": units of one name are in several places. */
  placeOf = ({ DetailName, parent }: Unit): string => `${this.byId.get(parent?.LLDetailID ?? 0)?.DetailName}, ${DetailName}`;

  /** On what a person's work is booked unless they say otherwise. */
  usualFor = (person: Person): WorkDetails => ({
    LaborLevelDetailID: this.homeOf(person).LLDetailID,
    JobCostingDetailID: unassigned,
    LaborDistributionDetailID: unassigned,
  });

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
    const own = this.units.map(({ LLDetailID, DetailName, level }) => ({
      DetailID: LLDetailID,
      DetailName,
      LaborLevelID: level,
      OrdinalPosition: level,
      IsHomeLaborLevel: home.has(LLDetailID),
      PayrollClientID: Number(this.company.clientId),
    }));
    return [...own, ...this.others(day)];
  }

  hasUnit = (id: number) => this.byId.has(id);
  has = (level: number, id: number) => this.others().some((one) => one.OrdinalPosition === level && one.DetailID === id);
}
