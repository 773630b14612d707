import type { BigDecimal } from '@vandrel/framework/big-decimal';
import type { Company, Person } from '@vandrel/sandbox/world';
import type {
  AgencyInfo,
  CheckWithholdingsRecord,
  DepositInstruction,
  NumberOrText,
  PayTypeGroup,
  WorkerRecord,
} from '../../src/records/records';
import { decimalOf, equalPartOf, figureToSend, zero } from '../amounts';
import { standardYearHours } from '../pay-periods';
import { paydaysPerYearOf } from '../schedules';
import { employeeTaxesIn, neighbors } from '../taxes';
import { type AssignmentChoices, hasJobsOrLabor } from './assignment-choices';
import {
  childSupportId,
  medicalPlanId,
  phoneAllowanceId,
  retirementPlanId,
  unionDuesId,
} from './catalogue';

/** A worker with all fields that the sample service always has. */
type KeptWorker = WorkerRecord & {
  employmentId: string;
  organizationUnit: string;
  demographics: {
    partyName?: { firstName: string; mi?: string; lastName: string };
    companyName?: string;
  };
};

export interface Payee {
  pk: string;
  /** The position among all payees of the company. Checks are numbered in this order. */
  position: number;
  /** Missing for vendors. */
  person?: Person;
  readonly workerPayType: PayTypeGroup;
  readonly worker?: KeptWorker;
  agencyInfo?: AgencyInfo & { name: string; agencyType: string };
  /**
   * The state in which an employee works. Missing for contractors and vendors, because no tax is
   * withheld.
   */
  readonly state?: string;
  /** A second state in which they sometimes work. */
  readonly otherState?: string;
  /** The recurring figures on each of their checks, by pay component. */
  recurringFigures: Record<string, NumberOrText>;
  /** What they still owe for deductions that their pay was too low for. */
  readonly arrears?: Record<string, NumberOrText>;
  /**
   * The pay frequency for the taxes on payrolls outside the schedule, unless the user chooses
   * another.
   */
  taxFrequency: string;
  /** The accounts for the net pay. Without any, the payee gets a paper check. */
  deposits: DepositInstruction[];
}

export function nameOf({ worker, agencyInfo }: Payee): string {
  const { partyName, companyName } = worker?.demographics ?? {};
  return agencyInfo?.name ?? companyName ?? `${partyName?.firstName} ${partyName?.lastName}`;
}
/** Returns the name with the last name first. */
export function listedName(payee: Payee): string {
  const { firstName, lastName } = payee.worker?.demographics.partyName ?? {};
  return lastName ? `${lastName}, ${firstName}` : nameOf(payee);
}

/** A driver of the bakery who pays child support. */
const weidWithChildSupport = 'W1010';

function recurringFiguresOf(
  { job, weid, pay }: Person,
  position: number,
): Record<string, NumberOrText> {
  if (pay.type === 'contractor') return {};
  return {
    ...(position % 2 === 0 && { [medicalPlanId]: 46.15 }),
    ...(position % 3 === 0 && { [retirementPlanId]: 4 }),
    ...(job === 'Baker' && { [unionDuesId]: 9.5 }),
    ...(weid === weidWithChildSupport && { [childSupportId]: 120 }),
    ...(job === 'Shop manager' && { [phoneAllowanceId]: 40 }),
  };
}

/**
 * Returns a worker's rates. For a salary, the hourly rate is the yearly pay divided by the usual
 * hours.
 */
function ratesOf({ type, rate }: Person['pay'], company: Company): WorkerRecord['allPayRates'] {
  if (!rate) return {};
  if (type === 'hourly') return { HOUR: rate };
  if (type === 'contractor') return { UNIT: rate };
  const yearlyPay = decimalOf(rate).times(decimalOf(paydaysPerYearOf(company)));
  return { AMOUNT: rate, HOUR: figureToSend(equalPartOf(yearlyPay, standardYearHours, 4)) };
}

/** Returns a worker's accounts. Some have a savings account, and some have no account. */
function depositsOf(position: number): DepositInstruction[] {
  const account = { name: `•••• ${4200 + position}`, depositPercent: 100, depositAmount: null };
  const savings = { name: `•••• ${6200 + position}`, depositPercent: null, depositAmount: 150 };
  return [[account], [account], [savings, account], []][position % 4]!;
}

/** Returns the second state of a worker. Only companies in several states have such workers. */
function otherStateOf(company: Company, position: number, home: string): string | undefined {
  const states: readonly string[] = company.states;
  if (states.length === 1) return undefined;
  if (position % 5 === 1) return states[(states.indexOf(home) + 1) % states.length];
  return position % 5 === 2 ? neighbors[Math.floor(position / 5) % neighbors.length] : undefined;
}

const payTypeGroups: Readonly<Record<Person['pay']['type'], PayTypeGroup>> = {
  hourly: 'HOURLY',
  salary: 'SALARY',
  contractor: 'OTHER',
};
const employmentStatuses: Readonly<Record<Person['status'], string>> = {
  active: 'Active',
  'on leave': 'Inactive',
  'on family leave': 'Inactive',
  left: 'Terminated',
  moved: 'Transferred',
  'to begin': 'Active',
};

function employmentTypeOf({
  pay,
  companyName,
}: Person): NonNullable<WorkerRecord['workerEmploymentType']>['name'] {
  if (pay.type !== 'contractor') return 'Employee';
  return companyName ? 'Company contractor' : 'Independent contractor';
}

/** What some workers owe when the sample data begins. */
const initialArrears = decimalOf('92.30');
/** Returns how much of a payee's arrears for a deduction was collected since then. */
type CollectedArrears = (pk: string, payComponentId: string) => BigDecimal;

/**
 * Creates the payee for a person. Data that other areas also use is read from the person each time.
 */
function workerPayee(
  person: Person,
  position: number,
  company: Company,
  assignmentChoices: AssignmentChoices,
  collectedArrears: CollectedArrears,
  stateOf = assignmentChoices.stateOf,
): Payee {
  const isEmployee = person.pay.type !== 'contractor';
  return {
    pk: person.workerId,
    position,
    person,
    get workerPayType() {
      return payTypeGroups[person.pay.type];
    },
    get worker() {
      const { companyName, firstName, lastName, pay, taxId } = person;
      return {
        workerID: { entityKey: person.workerId },
        partyID: person.weid,
        employmentId: person.employeeNumber,
        demographics: companyName ? { companyName } : { partyName: { firstName, lastName } },
        workerEmploymentType: { name: employmentTypeOf(person) },
        employmentStatusType: { name: employmentStatuses[person.status] },
        organizationUnit: person.unit.name,
        ...(companyName ? { fein: taxId } : { ssn: taxId }),
        rate: pay.rate || undefined,
        allPayRates: ratesOf(pay, company),
        ...assignmentChoices.homeOf(person, position, stateOf(person)),
        ...(person.job === 'Baker' && position % 4 === 3 && { shift: 'Night' }),
        // She gets a raise every January 1.
        ...(person.job === 'Shift lead' && {
          defaultSplitPayRate: { payRateTypeId: 'HOUR', rate: '28.50' } as const,
        }),
      };
    },
    get state() {
      return isEmployee ? stateOf(person) : undefined;
    },
    get otherState() {
      return isEmployee ? otherStateOf(company, position, stateOf(person)) : undefined;
    },
    // Workers of a new client have no benefits plan and no account yet.
    recurringFigures: company.isNew ? {} : recurringFiguresOf(person, position),
    get arrears() {
      return hasJobsOrLabor(company) && position % 4 === 0
        ? {
            [medicalPlanId]: figureToSend(
              initialArrears.minus(collectedArrears(person.workerId, medicalPlanId)),
            ),
          }
        : undefined;
    },
    get taxFrequency() {
      return company.pays ?? 'WEEKLY';
    },
    deposits: company.isNew ? [] : depositsOf(position),
  };
}

const vendors: readonly [string, string][] = [
  ['State Disbursement Office', 'Garnishment'],
  ['Bakers’ Local 42', 'Union'],
  ['Harbor Savings', 'Savings plan'],
];
const vendorPayee = ([name, agencyType]: (typeof vendors)[number], index: number): Payee => ({
  pk: `V${index + 1}`,
  position: index,
  workerPayType: 'VENDOR',
  agencyInfo: { agencyId: { entityKey: `V${index + 1}` }, name, agencyType },
  recurringFigures: {},
  taxFrequency: '',
  deposits: [],
});

/** The companies with vendors. All others pay only workers. */
const companiesWithVendors = ['A10071', 'A10140'];

/** Returns the payees of all payrolls before the sample data begins, as they were at that time. */
export const formerPayeesOf = (company: Company, assignmentChoices: AssignmentChoices): Payee[] => [
  ...company
    .initialPeople()
    .map((person, index) =>
      workerPayee(
        person,
        index,
        company,
        assignmentChoices,
        () => zero,
        assignmentChoices.firstStateOf,
      ),
    ),
  ...vendorsOf(company),
];
const vendorsOf = ({ caid }: Company) =>
  companiesWithVendors.includes(caid) ? vendors.map(vendorPayee) : [];

interface Payees {
  /** The payees in every payroll, from their first day on. */
  regulars: readonly Payee[];
  /**
   * People whom the company pays only occasionally: former employees with a last check, and those
   * who start later.
   */
  others: ReadonlySet<Payee>;
  /** All payees by key, including those who aren't in any payroll now. New ones come last. */
  all: ReadonlyMap<string, Payee>;
}

/** Returns a function for the current payees. They follow the company's list of employees. */
export function payeeReader(
  company: Company,
  assignmentChoices: AssignmentChoices,
  collectedArrears: CollectedArrears,
): () => Payees {
  const all = new Map<string, Payee>();
  /** Returns the payee with the same key, or else adds this one. */
  const findOrAdd = (payee: Payee): Payee => {
    const knownPayee = all.get(payee.pk) ?? Object.assign(payee, { position: all.size });
    all.set(payee.pk, knownPayee);
    return knownPayee;
  };
  const payeesAmong = (people: readonly Person[]) =>
    people.map((person, index) =>
      findOrAdd(workerPayee(person, index, company, assignmentChoices, collectedArrears)),
    );
  const regularVendors = vendorsOf(company);
  const occasionalVendors =
    regularVendors.length > 0
      ? [vendorPayee(['County Court', 'Garnishment'], regularVendors.length)]
      : [];
  let peopleBefore: Company['people'] | undefined;
  let inactivePeopleBefore: Company['inactivePeople'] | undefined;
  let payees: Payees | undefined;
  return () => {
    const { people, inactivePeople } = company;
    const isChanged = peopleBefore !== people || inactivePeopleBefore !== inactivePeople;
    if (!payees || isChanged) {
      peopleBefore = people;
      inactivePeopleBefore = inactivePeople;
      payees = {
        regulars: [...payeesAmong(people), ...regularVendors.map(findOrAdd)],
        others: new Set([...payeesAmong(inactivePeople), ...occasionalVendors.map(findOrAdd)]),
        all,
      };
    }
    return payees;
  };
}

export const taxesFor = ({ state, otherState }: Payee): CheckWithholdingsRecord =>
  state
    ? employeeTaxesIn(state, otherState)
    : { federalWithholdings: [], stateWithholdings: [], localWithholdings: [] };
