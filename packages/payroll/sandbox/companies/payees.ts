import type { State } from '@vandrel/sandbox/companies';
import { people } from '@vandrel/sandbox/people';
import type { Company, Person } from '@vandrel/sandbox/world';
import type {
  AgencyInfo,
  CheckRecord,
  CheckWithholdingsRecord,
  Figure,
  PayTypeGroup,
  WorkerNote,
  WorkerRecord,
} from '../../src/records/records';
import { exact, share, wire } from '../amounts';
import { standardWeek, weeksBetweenPaydays } from '../pay-periods';
import { neighbors, type TaxState, taxesOf } from '../taxes';
import { childSupport, medicalPlan, phoneAllowance, retirementPlan, unionDues } from './catalogue';
import { homeOf } from './charge-list';

export interface Payee {
  pk: string;
  workerPayType: PayTypeGroup;
  worker?: WorkerRecord;
  agencyInfo?: AgencyInfo;
  /** Where an employee works; contractors and vendors are not taxed. */
  state?: State;
  /** Another one where they work now and then. */
  elsewhere?: TaxState;
  /** What every check of theirs has, by pay component. */
  recurring: Record<string, Figure>;
  /** What they owe of deductions for which their pay was not enough. */
  arrears?: Record<string, Figure>;
  /** By which their pay outside the schedule is taxed, unless somebody chooses another. */
  taxFrequency: string;
  /** Where their net pay goes. Without any, they get a paper check. */
  deposits: CheckRecord['depositInstructions'];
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

const payTypes: Record<Person['pay']['type'], PayTypeGroup> = { hourly: 'HOURLY', salary: 'SALARY', contractor: 'OTHER' };

function recurringOf({ job, lastName, pay }: Person, at: number): Record<string, Figure> {
  if (pay.type === 'contractor') return {};
  return {
    ...(at % 2 === 0 && { [medicalPlan]: 46.15 }),
    ...(at % 3 === 0 && { [retirementPlan]: 4 }),
    ...(job === 'Baker' && { [unionDues]: 9.5 }),
    ...(lastName === 'Khalil' && { [childSupport]: 120 }),
    ...(job === 'Shop manager' && { [phoneAllowance]: 40 }),
  };
}

/** An hour of somebody on a salary is worth their pay of a period, shared among its usual hours. */
export function ratesOf({ type, rate }: Person['pay'], weeks: number): WorkerRecord['allPayRates'] {
  if (type === 'hourly') return { HOUR: rate };
  if (type === 'contractor') return { UNIT: rate };
  return { AMOUNT: rate, HOUR: wire(share(exact(rate), weeks * standardWeek, 4)) };
}

/** Some have savings of their own, and some no account at all. */
function depositsOf(at: number): CheckRecord['depositInstructions'] {
  const account = { name: `•••• ${4200 + at}`, depositPercent: 100, depositAmount: null };
  const savings = { name: `•••• ${6200 + at}`, depositPercent: null, depositAmount: 150 };
  return [[account], [account], [savings, account], []][at % 4]!;
}

/** Only a company in several states sends people about. */
function elsewhereOf({ states }: Company, at: number): TaxState | undefined {
  if (states.length === 1) return undefined;
  if (at % 5 === 1) return states[(at + 1) % states.length];
  return at % 5 === 2 ? neighbors[Math.floor(at / 5) % neighbors.length] : undefined;
}

function worker(person: Person, at: number, company: Company, status = 'Active'): Payee {
  const [state, weeks] = [company.states[at % company.states.length]!, weeksBetweenPaydays(company)];
  const { workerId, companyName, firstName, lastName, pay, unit, taxId } = person;
  const isEmployee = pay.type !== 'contractor';
  const home = homeOf(company, person, at, state);
  return {
    pk: workerId,
    workerPayType: payTypes[pay.type],
    worker: {
      workerID: { entityKey: workerId },
      partyID: person.weid,
      employmentId: person.employeeNumber,
      demographics: companyName ? { companyName } : { partyName: { firstName, lastName } },
      workerEmploymentType: { name: isEmployee ? 'Employee' : companyName ? 'Company contractor' : 'Independent contractor' },
      employmentStatusType: { name: status },
      organizationUnit: unit,
      ...(companyName ? { fein: taxId } : { ssn: taxId }),
      rate: pay.rate,
      allPayRates: ratesOf(pay, weeks),
      ...home,
      ...(person.job === 'Baker' && at % 4 === 3 && { shift: 'Night' }),
      // She has had a raise in the middle of each pay period.
      ...(person.job === 'Shift lead' && { defaultSplitPayRate: { payRateTypeId: 'HOUR', rate: '28.50' } as const }),
    },
    state: isEmployee ? state : undefined,
    elsewhere: isEmployee ? elsewhereOf(company, at) : undefined,
    recurring: recurringOf(person, at),
    ...(home.homeOrganization && at % 4 === 0 && { arrears: { [medicalPlan]: 92.3 } }),
    taxFrequency: weeks === 2 ? 'BIWEEKLY' : 'WEEKLY',
    deposits: depositsOf(at),
  };
}

const vendors: readonly [string, string][] = [
  ['State Disbursement Office', 'Garnishment'],
  ['Bakers’ Local 42', 'Union'],
  ['Harbor Savings', 'Savings plan'],
];
const vendor = ([name, agencyType]: (typeof vendors)[number], at: number): Payee => ({
  pk: `V${at + 1}`,
  workerPayType: 'VENDOR',
  agencyInfo: { agencyId: { entityKey: `V${at + 1}` }, name, agencyType },
  recurring: {},
  taxFrequency: '',
  deposits: [],
});

/** Others pay nobody but their people. */
const haveVendors = ['A10071', 'A10140'];

/** Whom a company pays in every payroll. */
export const payeesOf = (company: Company): Payee[] => [
  ...company.people.map((person, at) => worker(person, at, company)),
  ...(haveVendors.includes(company.caid) ? vendors.map(vendor) : []),
];

const reasons = ['Terminated', 'Inactive', 'Transferred', 'Terminated'];

/** Whom it pays only now and then: who has left and gets a last check, or is on leave. The larger the company, the more there are. */
export function othersOf(company: Company): Payee[] {
  const from = Math.max(company.headcount, 30);
  const count = reasons.length + Math.floor(company.headcount / 50);
  const workers = people(from + count, 0)
    .slice(from)
    .map((person, at) => {
      const own = { ...person, workerId: `X${at + 1}`, weid: `X${company.clientId}${at}`, employeeNumber: `${9001 + at}` };
      return worker(own, at, company, reasons[at % reasons.length]);
    });
  return haveVendors.includes(company.caid) ? [...workers, vendor(['County Court', 'Garnishment'], vendors.length)] : workers;
}

export const taxesFor = ({ state, elsewhere }: Payee): CheckWithholdingsRecord =>
  state ? taxesOf(state, elsewhere) : { federalWithholdings: [], stateWithholdings: [], localWithholdings: [] };

export function notesOf({ people }: Company): Map<string, WorkerNote[]> {
  const [person] = people;
  const texts = ['Covers the early shift until spring.', 'Asked for the pay card in March.'];
  const notes = texts.map((text, at) => ({ id: `${at + 1}`, text, author: 'Nora Okafor', date: `2026-0${at + 2}-11` }));
  return new Map(person ? [[person.weid, notes]] : []);
}
