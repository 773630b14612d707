import type { Company, Person } from '@vandrel/sandbox/world';
import { jobCostingLevel, laborDistributionLevel, lastOrganizationLevel, unassigned } from '../src/codes/codes';
import type { HierarchyEntry, LaborLevelDetail, OrgDetails, WorkDetails } from '../src/records/records';
import { userIdOf } from './schedule';

interface Unit extends HierarchyEntry {
  /** 1 is the company itself. */
  level: number;
}
const top = 100;

const smallCompany = (name: string): Unit[] => {
  const unit = (LLDetailID: number, DetailName: string, ParentLLDetailID: number | null, level: number) => ({
    LLDetailID,
    DetailName,
    ParentLLDetailID,
    level,
  });
  return [
    unit(top, name, null, 1),
    unit(110, 'Main Street', top, 2),
    ...['Bakery', 'Deliveries', 'Shop', 'Office'].map((name, at) => unit(111 + at, name, 110, 3)),
    unit(120, 'Harbor Market', top, 2),
    ...['Bakery', 'Shop'].map((name, at) => unit(121 + at, name, 120, 3)),
  ];
};

const levelNames = 'Company State Region District Area Town Store Floor Department Aisle Station'.split(' ');
const unitsOfLargeCompany = 2000;
/** Each unit holds two others: that makes eleven levels. */
const largeCompany = (name: string): Unit[] =>
  Array.from({ length: unitsOfLargeCompany }, (_, at) => {
    const level = Math.floor(Math.log2(at + 1)) + 1;
    return {
      LLDetailID: top + at,
      DetailName: at === 0 ? name : `${levelNames[level - 1]} ${at + 2 - 2 ** (level - 1)}`,
      ParentLLDetailID: at === 0 ? null : top + Math.floor((at - 1) / 2),
      level,
    };
  });

const details = (level: number, from: number, names: readonly string[]): LaborLevelDetail[] =>
  ['Unassigned', ...names].map((DetailName, at) => ({
    DetailID: at === 0 ? unassigned : from + at,
    DetailName,
    LaborLevelID: level,
    OrdinalPosition: level,
    IsHomeLaborLevel: at === 0,
  }));
const jobs = Array.from({ length: 2000 }, (_, at) => `Job ${1001 + at}`);
const distributions = ['Regular operations', 'Inventory', 'Training', 'Store opening'];

/** Those of the bakery who work at Harbor Market. */
const atHarborMarket = ['Luca Haas', 'Freya Larsen', 'Leilani Santos'];

/** Where the work of a company can be booked. */
export class LaborLevelBook {
  readonly units: readonly Unit[];
  private readonly others: readonly LaborLevelDetail[];
  private readonly byId: ReadonlyMap<number, Unit>;

  constructor(private readonly company: Company) {
    const { name, headcount, products } = company;
    this.units = headcount > 100 ? largeCompany(name) : smallCompany(name);
    this.byId = new Map(this.units.map((unit) => [unit.LLDetailID, unit]));
    this.others = [
      ...(products.includes('JOB_COSTING') ? details(jobCostingLevel, 5000, jobs) : []),
      ...(products.includes('LABOR_DISTRIBUTION') ? details(laborDistributionLevel, 9000, distributions) : []),
    ];
  }

  homeOf(person: Person): Unit {
    if (this.company.headcount > 100) return this.units[this.units.length - 1 - (userIdOf(person) % 900)]!;
    const site = isAtHarborMarket(person) ? 120 : 110;
    return this.units.find((unit) => unit.ParentLLDetailID === site && unit.DetailName === person.unit) ?? this.units[0]!;
  }

  /** From the top down. */
  pathTo(id: number): Unit[] {
    const unit = this.byId.get(id);
    return unit ? [...this.pathTo(unit.ParentLLDetailID ?? unassigned), unit] : [];
  }

  /** "Main Street, Bakery": units of one name are in several places. */
  placeOf = ({ DetailName, ParentLLDetailID }: Unit): string => `${this.byId.get(ParentLLDetailID ?? 0)?.DetailName}, ${DetailName}`;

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

  assignmentsOf(person: Person): LaborLevelDetail[] {
    return this.all(new Set(this.pathTo(this.homeOf(person).LLDetailID).map((unit) => unit.LLDetailID)));
  }

  /** `home`: the units that are somebody's own. */
  all(home: ReadonlySet<number> = new Set()): LaborLevelDetail[] {
    const own = this.units.map(({ LLDetailID, DetailName, level }) => ({
      DetailID: LLDetailID,
      DetailName,
      LaborLevelID: level,
      OrdinalPosition: level,
      IsHomeLaborLevel: home.has(LLDetailID),
      PayrollClientID: Number(this.company.clientId),
    }));
    return [...own, ...this.others];
  }

  hasUnit = (id: number) => this.byId.has(id);
  has = (level: number, id: number) => this.others.some((one) => one.OrdinalPosition === level && one.DetailID === id);
}

export const isAtHarborMarket = ({ firstName, lastName }: Person) => atHarborMarket.includes(`${firstName} ${lastName}`);
