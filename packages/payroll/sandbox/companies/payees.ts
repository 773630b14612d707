import type { BigDecimal } from '@vandrel/framework/big-decimal';
import type { Company, Person } from '@vandrel/sandbox/world';
import type {
  AgencyInfo,
  CheckWithholdingsRecord,
  DepositInstruction,
  Figure,
  PayTypeGroup,
  WorkerRecord,
} from '../../src/records/records';
import { equalPartOf, exact, figureToSend, zero } from '../amounts';
import { standardYearHours } from '../pay-periods';
import { paydaysPerYearOf } from '../schedules';
import { employeeTaxesIn, neighbors } from '../taxes';
import { childSupportId, medicalPlanId, phoneAllowanceId, retirementPlanId, unionDuesId } from './catalogue';
import { type ChargeList, chargesPay } from './charge-list';

/** With all that the sample service knows of them. */
type KeptWorker = WorkerRecord & {
  employmentId: string;
  organizationUnit: string;
  demographics: { partyName?: { firstName: string; mi?: string; lastName: string }; companyName?: string };
};

export interface Payee {
  pk: string;
  /** Among all payees of the company: in this order their checks are numbered. */
  position: number;
  /** Who it is, unless it is a vendor. */
  person?: Person;
  readonly workerPayType: PayTypeGroup;
  readonly worker?: KeptWorker;
  agencyInfo?: AgencyInfo & { name: string; agencyType: string };
  /** Where an employee works; contractors and vendors are not taxed. */
  readonly state?: string;
  /** Another one where they work now and then. */
  readonly otherState?: string;
  /** What every check of theirs has, by pay component. */
  recurring: Record<string, Figure>;
  /** What they owe by now of deductions for which their pay was not enough. */
  readonly arrears?: Record<string, Figure>;
  /** By which their pay outside the schedule is taxed, unless somebody chooses another. */
  taxFrequency: string;
  /** Where their net pay goes. Without any, they get a paper check. */
  deposits: DepositInstruction[];
}

export function nameOf({ worker, agencyInfo }: Payee): string {
  const { partyName, companyName } = worker?.demographics ?? {};
  return agencyInfo?.name ?? companyName ?? `${partyName?.firstName} ${partyName?.lastName}`;
}
/** As lists have it that go by the last name. */
export function listedName(payee: Payee): string {
  const { firstName, lastName } = payee.worker?.demographics.partyName ?? {};
  return lastName ? `${lastName}, ${firstName}` : nameOf(payee);
}

/** One of the bakery’s drivers, who pays for a child. */
const owesSupport = 'W1010';

function recurringOf({ job, weid, pay }: Person, at: number): Record<string, Figure> {
  if (pay.type === 'contractor') return {};
  return {
    ...(at % 2 === 0 && { [medicalPlanId]: 46.15 }),
    ...(at % 3 === 0 && { [retirementPlanId]: 4 }),
    ...(job === 'Baker' && { [unionDuesId]: 9.5 }),
    ...(weid === owesSupport && { [childSupportId]: 120 }),
    ...(job === 'Shop manager' && { [phoneAllowanceId]: 40 }),
  };
}

/** An hour of somebody on a salary is worth their pay of a period, shared among its usual hours. */
function ratesOf({ type, rate }: Person['pay'], company: Company): WorkerRecord['allPayRates'] {
  if (!rate) return {};
  if (type === 'hourly') return { HOUR: rate };
  if (type === 'contractor') return { UNIT: rate };
  return { AMOUNT: rate, HOUR: figureToSend(equalPartOf(exact(rate).times(exact(paydaysPerYearOf(company))), standardYearHours, 4)) };
}

/** Some have savings of their own, and some no account at all. */
function depositsOf(at: number): DepositInstruction[] {
  const account = { name: `•••• ${4200 + at}`, depositPercent: 100, depositAmount: null };
  const savings = { name: `•••• ${6200 + at}`, depositPercent: null, depositAmount: 150 };
  return [[account], [account], [savings, account], []][at % 4]!;
}

/** Only a company in several states sends people about. */
function elsewhereOf(company: Company, at: number, home: string): string | undefined {
  const states: readonly string[] = company.states;
  if (states.length === 1) return undefined;
  if (at % 5 === 1) return states[(states.indexOf(home) + 1) % states.length];
  return at % 5 === 2 ? neighbors[Math.floor(at / 5) % neighbors.length] : undefined;
}

const payTypes: Readonly<Record<Person['pay']['type'], PayTypeGroup>> = { hourly: 'HOURLY', salary: 'SALARY', contractor: 'OTHER' };
const employments: Readonly<Record<Person['status'], string>> = {
  active: 'Active',
  'on leave': 'Inactive',
  'on family leave': 'Inactive',
  left: 'Terminated',
  moved: 'Transferred',
  'to begin': 'Active',
};

const kindOf = ({ pay, companyName }: Person): NonNullable<WorkerRecord['workerEmploymentType']>['name'] =>
  pay.type !== 'contractor' ? 'Employee' : companyName ? 'Company contractor' : 'Independent contractor';

/** What somebody owed when the world began. */
const owedAtFirst = exact('92.30');
/** How much of a deduction’s arrears payrolls have collected since then, by the payee’s key and the deduction’s. */
type Collected = (pk: string, id: string) => BigDecimal;

/** What others know of a person, too, is read from there each time. */
function worker(
  person: Person,
  at: number,
  company: Company,
  chargeList: ChargeList,
  collected: Collected,
  stateOf = chargeList.stateOf,
): Payee {
  const isEmployee = person.pay.type !== 'contractor';
  return {
    pk: person.workerId,
    position: at,
    person,
    get workerPayType() {
      return payTypes[person.pay.type];
    },
    get worker() {
      const { companyName, firstName, lastName, pay, taxId } = person;
      return {
        workerID: { entityKey: person.workerId },
        partyID: person.weid,
        employmentId: person.employeeNumber,
        demographics: companyName ? { companyName } : { partyName: { firstName, lastName } },
        workerEmploymentType: { name: kindOf(person) },
        employmentStatusType: { name: employments[person.status] },
        organizationUnit: person.unit.name,
        ...(companyName ? { fein: taxId } : { ssn: taxId }),
        rate: pay.rate || undefined,
        allPayRates: ratesOf(pay, company),
        ...chargeList.homeOf(person, at, stateOf(person)),
        ...(person.job === 'Baker' && at % 4 === 3 && { shift: 'Night' }),
        // She gets a raise on each January 1.
        ...(person.job === 'Shift lead' && { defaultSplitPayRate: { payRateTypeId: 'HOUR', rate: '28.50' } as const }),
      };
    },
    get state() {
      return isEmployee ? stateOf(person) : undefined;
    },
    get otherState() {
      return isEmployee ? elsewhereOf(company, at, stateOf(person)) : undefined;
    },
    // Nobody at a new client has joined a plan or named an account yet.
    recurring: company.isNew ? {} : recurringOf(person, at),
    get arrears() {
      return chargesPay(company) && at % 4 === 0
        ? { [medicalPlanId]: figureToSend(owedAtFirst.minus(collected(person.workerId, medicalPlanId))) }
        : undefined;
    },
    get taxFrequency() {
      return company.pays ?? 'WEEKLY';
    },
    deposits: company.isNew ? [] : depositsOf(at),
  };
}

const vendors: readonly [string, string][] = [
  ['State Disbursement Office', 'Garnishment'],
  ['Bakers’ Local 42', 'Union'],
  ['Harbor Savings', 'Savings plan'],
];
const vendor = ([name, agencyType]: (typeof vendors)[number], at: number): Payee => ({
  pk: `V${at + 1}`,
  position: at,
  workerPayType: 'VENDOR',
  agencyInfo: { agencyId: { entityKey: `V${at + 1}` }, name, agencyType },
  recurring: {},
  taxFrequency: '',
  deposits: [],
});

/** Others pay nobody but their people. */
const haveVendors = ['A10071', 'A10140'];

/** Whom a company has paid in every payroll before the world began, as they were then. */
export const formerPayeesOf = (company: Company, chargeList: ChargeList): Payee[] => [
  ...company.initialPeople().map((person, at) => worker(person, at, company, chargeList, () => zero, chargeList.firstStateOf)),
  ...vendorsOf(company),
];
const vendorsOf = ({ caid }: Company) => (haveVendors.includes(caid) ? vendors.map(vendor) : []);

interface Payees {
  /** Who is in every payroll, from their first day on. */
  regulars: readonly Payee[];
  /** Whom the company pays only now and then: who has left and gets a last check, or is still to begin. */
  others: ReadonlySet<Payee>;
  /** By their keys, also those who are no longer in any payroll. Whoever is new comes last. */
  all: ReadonlyMap<string, Payee>;
}

/** Follows a company’s people as they come and go. */
export function payeeReader(company: Company, chargeList: ChargeList, collected: Collected): () => Payees {
  const all = new Map<string, Payee>();
  const known = (payees: readonly Payee[]) =>
    payees.map((payee) => {
      if (!all.has(payee.pk)) all.set(payee.pk, Object.assign(payee, { position: all.size }));
      return all.get(payee.pk)!;
    });
  const payeesAmong = (people: readonly Person[]) => known(people.map((person, at) => worker(person, at, company, chargeList, collected)));
  const vendorsPaid = vendorsOf(company);
  const court = vendorsPaid.length > 0 ? [vendor(['County Court', 'Garnishment'], vendorsPaid.length)] : [];
  let of: Pick<Company, 'people' | 'inactivePeople'> | undefined;
  let payees: Payees | undefined;
  return () => {
    const { people, inactivePeople } = company;
    if (!payees || of?.people !== people || of.inactivePeople !== inactivePeople) {
      of = { people, inactivePeople };
      payees = {
        regulars: [...payeesAmong(people), ...known(vendorsPaid)],
        others: new Set([...payeesAmong(inactivePeople), ...known(court)]),
        all,
      };
    }
    return payees;
  };
}

export const taxesFor = ({ state, otherState }: Payee): CheckWithholdingsRecord =>
  state ? employeeTaxesIn(state, otherState) : { federalWithholdings: [], stateWithholdings: [], localWithholdings: [] };
