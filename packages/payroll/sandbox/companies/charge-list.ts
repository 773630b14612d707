import type { State } from '@vandrel/sandbox/companies';
import type { Company, Person } from '@vandrel/sandbox/world';
import { deburr, range } from 'es-toolkit';
import type {
  Assigned,
  ClassCodeRecord,
  DistributionRecord,
  JobRecord,
  OrganizationRecord,
  PayRates,
  ShiftRecord,
  WorkerRecord,
} from '../../src/records/records';
import { exact, wire } from '../amounts';

interface Department extends OrganizationRecord {
  above: string | null;
}

const number = (at: number) => `${at + 1}`.padStart(3, '0');

/** What every list has to bear. */
const awkward = [
  '<img src=x onerror=alert(1)>',
  'Łódź & “Sons”',
  '{0} %s',
  'Reconstruction-of-the-Old-Harbormaster’s-House-and-Its-Outbuildings',
];
const sites = 'Harbor View,Mill Creek,Orchard Row,Station Square,North Pier,Elm Court,Granary,Quarry Lane'.split(',');
const phases = 'Framing,Roofing,Masonry,Plumbing,Wiring,Plastering,Painting,Site work'.split(',');
function jobs(): JobRecord[] {
  const names = range(1996).map(
    (at) => `${sites[at % sites.length]} ${Math.floor(at / 64) + 1}, ${phases[Math.floor(at / 8) % phases.length]}`,
  );
  return [...names, ...awkward].map((name, at) => ({ id: `J${at + 1}`, name: `${1001 + at} ${name}`, endDate: null }));
}

const tasks = 'Regular operations,Inventory,Training,Deliveries,Night stocking,Remodeling,Seasonal sale,Meetings'.split(',');
const laborAssignments = (): Assigned[] =>
  [...range(236).map((at) => `${tasks[at % tasks.length]} ${Math.floor(at / tasks.length) + 1}`), ...awkward].map((name, at) => ({
    id: `L${at + 1}`,
    name,
  }));

const branchOf = (hasJobs: boolean) => (hasJobs ? 'Crew' : 'Branch');
/** Branches, more than one page of them; the first one has more departments than a page, and some have departments of their own. */
function departments(branch: string): Department[] {
  const all: Department[] = [];
  const add = (above: Department | null, at: number, name: string, more: Partial<Department> = {}) => {
    const id = above ? `${above.id}.${at + 1}` : `D${at + 1}`;
    const path = above ? [above.path, above.name].filter(Boolean).join(' › ') : '';
    const fullName = above ? `${name}, ${above.fullName}` : name;
    const one = { id, name, fullName, path, above: above?.id ?? null, hasChildren: false, hasOwnRates: false, ...more };
    if (above) above.hasChildren = true;
    all.push(one);
    return one;
  };
  for (const at of range(64)) {
    const top = add(null, at, `${branch} ${number(at)}`);
    for (const [place, name] of ['Shop', 'Office', 'Deliveries', 'Bakery'].entries()) {
      const unit = add(top, place, name, { hasOwnRates: name === 'Deliveries' });
      if (name === 'Shop') for (const part of range(3)) add(unit, part, `Counter ${part + 1}`);
    }
    if (at === 0) for (const place of range(60)) add(top, place + 4, `Team ${number(place)}`);
  }
  for (const [at, name] of awkward.entries()) add(null, 64 + at, name);
  return all;
}

export const stateCodes: Record<State, string> = { OHIO: 'OH', WASHINGTON: 'WA', KENTUCKY: 'KY', PENNSYLVANIA: 'PA', COLORADO: 'CO' };
const classes = 'Carpentry,Roofing,Masonry,Electrical,Plumbing,Clerical,Retail store,Driving,Bakery,Cleaning'.split(',');
/** By the state in which somebody works. One has a single code for everybody. */
const classCounts: Record<State, number> = { OHIO: 1, WASHINGTON: 1, KENTUCKY: 70, PENNSYLVANIA: 130, COLORADO: 12 };
export const classCodesOf = (state: State): ClassCodeRecord[] =>
  range(classCounts[state]).map((at) => ({
    code: `${stateCodes[state]} ${5400 + at}`,
    description: `${classes[at % classes.length]}${at < classes.length ? '' : `, class ${Math.floor(at / classes.length) + 1}`}`,
  }));

const shift = (name: string, diffAmount: string | null, diffPercentage: string | null = null): ShiftRecord => ({
  name,
  diffAmount,
  diffPercentage,
});
const usualShifts = [shift('Day', '0'), shift('Night', '1.50')];
const manyShifts = () => [
  ...usualShifts,
  shift('Weekend', null, '10'),
  ...range(55).map((at) => shift(`Rotation ${number(at)}`, at % 2 ? `${0.25 + at / 20}` : null, at % 2 ? null : '2.5')),
];

const holds = (words: string, text: string) => deburr(words).toLowerCase().includes(deburr(text).trim().toLowerCase());
export const found = <T extends object>(all: readonly T[], text = ''): readonly T[] =>
  text.trim()
    ? all.filter((one) =>
        holds(
          Object.values(one)
            .filter((value) => typeof value === 'string')
            .join(' '),
          text,
        ),
      )
    : all;

/** What a company can charge pay to. Made when somebody first asks. */
export class ChargeList {
  readonly jobs: JobRecord[];
  readonly laborAssignments: readonly Assigned[];
  readonly departments: readonly Department[];
  readonly shifts: readonly ShiftRecord[];

  constructor({ products, people }: Company) {
    const [hasJobs, hasLabor] = [products.includes('JOB_COSTING'), products.includes('LABOR_DISTRIBUTION')];
    this.jobs = hasJobs ? jobs() : [];
    this.laborAssignments = hasLabor ? laborAssignments() : [];
    const units = [...new Set(people.map(({ unit }) => unit))];
    const flat = units.map((name) => ({ id: name, name, fullName: name, path: '', above: null, hasChildren: false, hasOwnRates: false }));
    this.departments = hasJobs || hasLabor ? departments(branchOf(hasJobs)) : flat;
    this.shifts = hasJobs || hasLabor ? manyShifts() : usualShifts;
  }
}

const assigned = ({ id, name }: Assigned): Assigned => ({ id, name });
const homes = ['Shop', 'Office', 'Deliveries', 'Bakery'];

type Home = Pick<
  WorkerRecord,
  'homeOrganization' | 'homeJob' | 'homeLaborAssignment' | 'hasAutoDist' | 'organizationRates' | 'classCode' | 'classCodeCount'
>;

/** Where somebody belongs. Every third is paid more for deliveries in the first branch. */
export function homeOf({ products }: Company, { unit, pay }: Person, at: number, state: State): Home {
  const [classCodeCount, isEmployee] = [classCounts[state], pay.type !== 'contractor'];
  const insured = isEmployee ? { classCode: classCodesOf(state)[at % classCodeCount]!.code, classCodeCount } : {};
  const [hasJobs, hasLabor] = [products.includes('JOB_COSTING'), products.includes('LABOR_DISTRIBUTION')];
  if (!hasJobs && !hasLabor) return insured;
  const deliveries: PayRates = { HOUR: wire(exact(pay.rate).plus(exact('2.25'))) };
  return {
    ...insured,
    homeOrganization: {
      id: `D${(at % 60) + 1}.${homes.indexOf(unit) + 1}`,
      name: `${unit}, ${branchOf(hasJobs)} ${number(at % 60)}`,
    },
    ...(hasJobs && at % 4 !== 3 && { homeJob: assigned(firstJobs[at % firstJobs.length]!) }),
    ...(hasLabor && { homeLaborAssignment: assigned(firstLabor[at % firstLabor.length]!) }),
    hasAutoDist: at % 7 === 5,
    ...(pay.type === 'hourly' &&
      at % 3 === 0 && {
        organizationRates: [{ organization: { id: 'D1.3', name: `Deliveries, ${branchOf(hasJobs)} 001` }, rates: deliveries }],
      }),
  };
}
const firstJobs = jobs().slice(0, 8);
const firstLabor = laborAssignments().slice(0, 8);

/** Of whoever has one: more than half to where they belong, the rest to the next. */
export function usualDistribution(
  { jobs: some, laborAssignments: others }: ChargeList,
  worker: WorkerRecord | undefined,
): DistributionRecord {
  const all = some.length > 0 ? some : others;
  const home = worker?.homeJob ?? worker?.homeLaborAssignment ?? all[0];
  if (!worker?.hasAutoDist || !home) return { shares: [], isOverridden: false };
  const next = all[all.findIndex(({ id }) => id === home.id) + 1]!;
  return {
    shares: [
      { to: assigned(home), percent: 60 },
      { to: assigned(next), percent: 40 },
    ],
    isOverridden: false,
  };
}
