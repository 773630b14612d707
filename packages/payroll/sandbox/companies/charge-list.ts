import type { Day } from '@vandrel/core/day';
import { asSearchText } from '@vandrel/core/search-text';
import type { Books, Company, Person, World } from '@vandrel/sandbox/world';
import { addBusinessDays } from 'date-fns';
import { pick } from 'es-toolkit';
import type {
  AssignmentReference,
  Charge,
  ClassCodeRecord,
  DistributionRecord,
  OrganizationRecord,
  ShiftRecord,
  WorkerRecord,
} from '../../src/records/records';
import { exact, figureToSend } from '../amounts';

interface Department extends OrganizationRecord {
  above: string | null;
}

const hasJobs = ({ products }: Company) => products.includes('JOB_COSTING');
const hasLabor = ({ products }: Company) => products.includes('LABOR_DISTRIBUTION');
/** Each worker's own job or labor assignment is one of the first eight. */
const homes = 8;
/** True if the company assigns pay to jobs or labor assignments, in addition to departments. */
export const chargesPay = (company: Company) => hasJobs(company) || hasLabor(company);
const isPaidMore = ({ name }: { name: string }) => name === 'Deliveries';

const holds = (words: string, text: string) =>
  asSearchText(words).includes(asSearchText(text.trim()));
export const filterByText = <T extends object>(all: readonly T[], text = ''): readonly T[] =>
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

type Home = Pick<
  WorkerRecord,
  | 'homeOrganization'
  | 'homeJob'
  | 'homeLaborAssignment'
  | 'hasAutoDist'
  | 'organizationRates'
  | 'classCode'
  | 'classCodeCount'
  | 'isClassCodeWaived'
>;

/** What a company can assign pay to, according to its settings. */
export class ChargeList {
  private made:
    | { of: Books['company']['places']['organizations']; departments: readonly Department[] }
    | undefined;

  constructor(
    private readonly company: Company,
    private readonly world: World,
    /** Returns the first day of work that isn't paid yet. */
    private readonly unpaidSince: () => Day,
  ) {}

  private get settled(): Books['company'] {
    return this.world.book('company', this.company);
  }

  /** Also finds jobs and labor assignments that have ended. */
  find(id: string) {
    const { jobs, laborAssignments } = this.settled;
    return jobs.charge(id) ?? laborAssignments.charge(id);
  }
  /**
   * True if the job's last day is before this date, with at least one weekday between them or on
   * the date itself.
   */
  endsBefore(charge: AssignmentReference | null, date: Date): boolean {
    const lastDay = charge && this.find(charge.id)?.endDate?.getDate();
    return Boolean(lastDay && addBusinessDays(lastDay, 1) <= date);
  }
  /** Returns the jobs that were active between two days. */
  jobs(first: Day, last: Day) {
    return this.settled.jobs.chargesBetween(first, last).map((job) => {
      const { endDate = null, taxState } = job;
      return { ...this.assigned(job), endDate, taxState };
    });
  }
  laborAssignments(first: Day, last: Day): Charge[] {
    return this.settled.laborAssignments.chargesBetween(first, last).map(this.assigned);
  }

  get departments(): readonly Department[] {
    const { places } = this.settled;
    const of = places.organizations;
    if (this.made?.of === of) return this.made.departments;
    const holders = new Set(of.map(({ parent }) => parent?.entityKey));
    const departments = of.map((one) => {
      const { entityKey: id } = one.primaryId;
      const { name, fullName, parent } = one;
      const path = places.pathTo(one).join(' › ');
      return {
        id,
        name,
        fullName,
        path,
        above: parent?.entityKey ?? null,
        hasChildren: holders.has(id),
        hasOwnRates: isPaidMore(one),
      };
    });
    this.made = { of, departments };
    return departments;
  }
  get shifts(): ShiftRecord[] {
    return this.settled.chargeDetails.shifts.map(
      ({ name, differentialType, differentialAmount = null }) => ({
        name,
        diffAmount: differentialType === 'CURRENCY' ? differentialAmount : null,
        diffPercentage: differentialType === 'PERCENTAGE' ? differentialAmount : null,
      }),
    );
  }
  stateOf = (person: Person): string =>
    this.settled.places.stateOf(person) ?? this.company.states[0];
  /** Returns the state in which a person worked before the sample data begins. */
  firstStateOf = (person: Person): string =>
    this.settled.places.firstStateOf(person) ?? this.company.states[0];

  classCodesOf(state: string): ClassCodeRecord[] {
    return this.settled.chargeDetails
      .classCodesOf(state)
      .map((one) => ({ code: this.codeOf(one), description: one.description ?? '' }));
  }
  /** Returns the code of a state, such as "PA". */
  stateCodeOf = (state: string): string => this.settled.chargeDetails.codeOf(state);

  /**
   * Returns what a worker belongs to. Every third one gets extra pay for deliveries in the first
   * branch.
   */
  homeOf({ unit, pay }: Person, at: number, state: string): Home {
    const { company } = this;
    const codes = this.settled.chargeDetails.classCodesOf(state);
    const insured =
      pay.type === 'contractor' || codes.length === 0
        ? {}
        : {
            classCode: this.codeOf(codes[at % codes.length]!),
            classCodeCount: codes.length,
            ...(pay.type === 'salary' && at % 10 === 4 && { isClassCodeWaived: true }),
          };
    if (!chargesPay(company)) return insured;
    const homeOf = (letter: 'J' | 'L') => {
      const home = this.find(`${letter}${(at % homes) + 1}`);
      return home && !(home.endDate && home.endDate.day < this.unpaidSince())
        ? this.assigned(home)
        : undefined;
    };
    const homeJob = at % 4 === 3 ? undefined : homeOf('J');
    const homeLaborAssignment = homeOf('L');
    const deliveries = company.units.find(isPaidMore)!;
    return {
      ...insured,
      homeOrganization: this.organization(unit),
      homeJob,
      homeLaborAssignment,
      hasAutoDist: at % 7 === 5,
      ...(pay.type === 'hourly' &&
        pay.rate &&
        at % 3 === 0 && {
          organizationRates: [
            {
              organization: this.organization(deliveries),
              rates: { HOUR: figureToSend(exact(pay.rate).plus(exact('2.25'))) },
            },
          ],
        }),
    };
  }

  /**
   * Returns a worker's usual distribution: more than half to their own job, and the rest to the
   * next one.
   */
  usualDistribution(worker: WorkerRecord | undefined): DistributionRecord {
    const home =
      worker?.homeJob ?? worker?.homeLaborAssignment ?? this.find('J1') ?? this.find('L1');
    const next = home && this.find(home.id.replace(/\d+/, (number) => `${Number(number) + 1}`));
    if (!worker?.hasAutoDist || !next) return { shares: [], isOverridden: false };
    return {
      shares: [
        { to: pick(home, ['id', 'name']), percent: 60 },
        { to: pick(next, ['id', 'name']), percent: 40 },
      ],
      isOverridden: false,
    };
  }

  private readonly assigned = ({
    id,
    name,
    shift: worked,
  }: Omit<Charge, 'shift'> & { shift?: string }): Charge => {
    const shift = worked && this.shifts.find((one) => one.name === worked);
    return { id, name, ...(shift && { shift }) };
  };
  private organization(unit: Person['unit']): AssignmentReference {
    return {
      id: `${unit.id}`,
      name: this.settled.places.organizationOf(unit)?.fullName ?? unit.name,
    };
  }
  private codeOf({
    classcode: { state, code, suffix },
  }: ReturnType<Books['company']['chargeDetails']['classCodesOf']>[number]): string {
    return [this.stateCodeOf(state.id), code, suffix].filter(Boolean).join(' ');
  }
}
