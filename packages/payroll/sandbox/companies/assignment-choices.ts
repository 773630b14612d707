import type { Day } from '@vandrel/core/day';
import { asSearchText } from '@vandrel/core/search-text';
import type { Books, Company, Person, World } from '@vandrel/sandbox/world';
import { addBusinessDays } from 'date-fns';
import { pick } from 'es-toolkit';
import type {
  AssignmentReference,
  ClassCodeRecord,
  DistributionRecord,
  JobOrAssignmentRecord,
  OrganizationRecord,
  ShiftRecord,
  WorkerRecord,
} from '../../src/records/records';
import { decimalOf, figureToSend } from '../amounts';

interface Department extends OrganizationRecord {
  above: string | null;
}

const hasJobs = ({ products }: Company) => products.includes('JOB_COSTING');
const hasLabor = ({ products }: Company) => products.includes('LABOR_DISTRIBUTION');
/** Each worker's own job or labor assignment is one of the first eight. */
const ownJobCount = 8;
/** True if the company assigns pay to jobs or labor assignments, in addition to departments. */
export const hasJobsOrLabor = (company: Company) => hasJobs(company) || hasLabor(company);
/** True for the department that has its own rates. */
const hasOwnRates = ({ name }: { name: string }) => name === 'Deliveries';

/** Returns the records of which any text contains the search text. */
export function filterByText<T extends object>(records: readonly T[], text = ''): readonly T[] {
  const searchText = asSearchText(text.trim());
  if (!searchText) return records;
  return records.filter((record) => {
    const texts = Object.values(record).filter((value) => typeof value === 'string');
    return asSearchText(texts.join(' ')).includes(searchText);
  });
}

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
export class AssignmentChoices {
  /** The departments, and the organizations from which they were created. */
  private cached:
    | {
        organizations: Books['company']['places']['organizations'];
        departments: readonly Department[];
      }
    | undefined;

  constructor(
    private readonly company: Company,
    private readonly world: World,
    /** Returns the first day of work that isn't paid yet. */
    private readonly unpaidSince: () => Day,
  ) {}

  private get settings(): Books['company'] {
    return this.world.book('company', this.company);
  }

  /** Also finds jobs and labor assignments that have ended. */
  find(id: string) {
    const { jobs, laborAssignments } = this.settings;
    return jobs.jobOrAssignment(id) ?? laborAssignments.jobOrAssignment(id);
  }
  /**
   * True if the job's last day is before this date, with at least one weekday between them or on
   * the date itself.
   */
  endsBefore(assignment: AssignmentReference | null, date: Date): boolean {
    const lastDay = assignment && this.find(assignment.id)?.endDate?.getDate();
    return Boolean(lastDay && addBusinessDays(lastDay, 1) <= date);
  }
  /** Returns the jobs that were active between two days. */
  jobs(first: Day, last: Day) {
    return this.settings.jobs.validBetween(first, last).map((job) => {
      const { endDate = null, taxState } = job;
      return { ...this.jobOrAssignmentRecordOf(job), endDate, taxState };
    });
  }
  laborAssignments(first: Day, last: Day): JobOrAssignmentRecord[] {
    return this.settings.laborAssignments
      .validBetween(first, last)
      .map(this.jobOrAssignmentRecordOf);
  }

  get departments(): readonly Department[] {
    const { places } = this.settings;
    const { organizations } = places;
    if (this.cached?.organizations === organizations) return this.cached.departments;
    const parentIds = new Set(organizations.map(({ parent }) => parent?.entityKey));
    const departments = organizations.map((organizationReferenceTo) => {
      const { entityKey: id } = organizationReferenceTo.primaryId;
      const { name, fullName, parent } = organizationReferenceTo;
      const path = places.pathTo(organizationReferenceTo).join(' › ');
      return {
        id,
        name,
        fullName,
        path,
        above: parent?.entityKey ?? null,
        hasChildren: parentIds.has(id),
        hasOwnRates: hasOwnRates(organizationReferenceTo),
      };
    });
    this.cached = { organizations, departments };
    return departments;
  }
  get shifts(): ShiftRecord[] {
    return this.settings.jobOrAssignmentChoices.shifts.map(
      ({ name, differentialType, differentialAmount = null }) => ({
        name,
        diffAmount: differentialType === 'CURRENCY' ? differentialAmount : null,
        diffPercentage: differentialType === 'PERCENTAGE' ? differentialAmount : null,
      }),
    );
  }
  stateOf = (person: Person): string =>
    this.settings.places.stateOf(person) ?? this.company.states[0];
  /** Returns the state in which a person worked before the sample data begins. */
  firstStateOf = (person: Person): string =>
    this.settings.places.firstStateOf(person) ?? this.company.states[0];

  classCodesOf(state: string): ClassCodeRecord[] {
    return this.settings.jobOrAssignmentChoices.classCodesOf(state).map((classCode) => ({
      code: this.codeOf(classCode),
      description: classCode.description ?? '',
    }));
  }
  /** Returns the code of a state, such as "PA". */
  stateCodeOf = (state: string): string => this.settings.jobOrAssignmentChoices.codeOf(state);

  /**
   * Returns what a worker belongs to. Every third one gets extra pay for deliveries in the first
   * branch. `position` is the worker's position in the company.
   */
  homeOf(person: Person, position: number, state: string): Home {
    const { pay, unit } = person;
    const insurance = this.insuranceOf(person, position, state);
    if (!hasJobsOrLabor(this.company)) return insurance;
    const ownJobOrAssignment = (letter: 'J' | 'L') => {
      const jobOrAssignment = this.find(`${letter}${(position % ownJobCount) + 1}`);
      const hasEnded = jobOrAssignment?.endDate && jobOrAssignment.endDate.day < this.unpaidSince();
      return jobOrAssignment && !hasEnded
        ? this.jobOrAssignmentRecordOf(jobOrAssignment)
        : undefined;
    };
    const deliveries = this.company.units.find(hasOwnRates)!;
    const hasDeliveryRate = pay.type === 'hourly' && pay.rate && position % 3 === 0;
    return {
      ...insurance,
      homeOrganization: this.organization(unit),
      homeJob: position % 4 === 3 ? undefined : ownJobOrAssignment('J'),
      homeLaborAssignment: ownJobOrAssignment('L'),
      hasAutoDist: position % 7 === 5,
      ...(hasDeliveryRate && {
        organizationRates: [
          {
            organization: this.organization(deliveries),
            rates: { HOUR: figureToSend(decimalOf(pay.rate).plus(decimalOf('2.25'))) },
          },
        ],
      }),
    };
  }
  private insuranceOf({ pay }: Person, position: number, state: string): Home {
    const codes = this.settings.jobOrAssignmentChoices.classCodesOf(state);
    if (pay.type === 'contractor' || codes.length === 0) return {};
    const isWaived = pay.type === 'salary' && position % 10 === 4;
    return {
      classCode: this.codeOf(codes[position % codes.length]!),
      classCodeCount: codes.length,
      ...(isWaived && { isClassCodeWaived: true }),
    };
  }

  /**
   * Returns a worker's usual distribution: more than half to their own job, and the rest to the
   * next one.
   */
  usualDistribution(worker: WorkerRecord | undefined): DistributionRecord {
    const home =
      worker?.homeJob ?? worker?.homeLaborAssignment ?? this.find('J1') ?? this.find('L1');
    const nextId = home?.id.replace(/\d+/, (number) => `${Number(number) + 1}`);
    const next = nextId && this.find(nextId);
    if (!worker?.hasAutoDist || !home || !next) return { shares: [], isOverridden: false };
    return {
      shares: [
        { to: pick(home, ['id', 'name']), percent: 60 },
        { to: pick(next, ['id', 'name']), percent: 40 },
      ],
      isOverridden: false,
    };
  }

  private readonly jobOrAssignmentRecordOf = ({
    id,
    name,
    shift: shiftName,
  }: Omit<JobOrAssignmentRecord, 'shift'> & { shift?: string }): JobOrAssignmentRecord => {
    const shift = shiftName && this.shifts.find((one) => one.name === shiftName);
    return { id, name, ...(shift && { shift }) };
  };
  private organization(unit: Person['unit']): AssignmentReference {
    return {
      id: `${unit.id}`,
      name: this.settings.places.organizationOf(unit)?.fullName ?? unit.name,
    };
  }
  private codeOf({
    classcode: { state, code, suffix },
  }: ReturnType<Books['company']['jobOrAssignmentChoices']['classCodesOf']>[number]): string {
    return [this.stateCodeOf(state.id), code, suffix].filter(Boolean).join(' ');
  }
}
