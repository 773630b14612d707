import { TZDateMini } from '@date-fns/tz';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import type { State } from '@vandrel/sandbox/companies';
import { people } from '@vandrel/sandbox/people';
import type { Company, Person } from '@vandrel/sandbox/world';
import { addDays, nextFriday } from 'date-fns';
import { sortBy } from 'es-toolkit';
import type {
  AgencyInfo,
  CheckRecord,
  CheckWithholdingsRecord,
  Figure,
  PayPeriod,
  PayPeriodStatus,
  PayTypeGroup,
  WorkerNote,
  WorkerRecord,
} from '../src/records/records';
import { exact, share, wire } from './amounts';
import { childSupport, medicalPlan, phoneAllowance, retirementPlan, unionDues } from './catalogue';
import { bankingDayBefore } from './holidays';
import { taxesOf } from './taxes';

export interface Payee {
  pk: string;
  workerPayType: PayTypeGroup;
  worker?: WorkerRecord;
  agencyInfo?: AgencyInfo;
  /** Where an employee works; contractors and vendors are not taxed. */
  state?: State;
  /** What every check of theirs has, by pay component. */
  recurring: Record<string, Figure>;
  /** By which their pay outside the schedule is taxed, unless somebody chooses another. */
  taxFrequency: string;
  /** Where their net pay goes. Without any, they get a paper check. */
  deposits: CheckRecord['depositInstructions'];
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

const hoursOfWeek = 40;
/** An hour of somebody on a salary is worth their pay of a period, shared among its usual hours. */
export function ratesOf({ type, rate }: Person['pay'], weeks: number): WorkerRecord['allPayRates'] {
  if (type === 'hourly') return { HOUR: rate };
  if (type === 'contractor') return { UNIT: rate };
  return { AMOUNT: rate, HOUR: wire(share(exact(rate), weeks * hoursOfWeek, 4)) };
}

/** Some have savings of their own, and some no account at all. */
function depositsOf(at: number): CheckRecord['depositInstructions'] {
  const account = { name: `•••• ${4200 + at}`, depositPercent: 100, depositAmount: null };
  const savings = { name: `•••• ${6200 + at}`, depositPercent: null, depositAmount: 150 };
  return [[account], [account], [savings, account], []][at % 4]!;
}

function worker(person: Person, at: number, state: State, weeks: number, status = 'Active'): Payee {
  const { workerId, companyName, firstName, lastName, pay, unit, taxId } = person;
  const isEmployee = pay.type !== 'contractor';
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
      ...(person.job === 'Baker' && at % 4 === 3 && { shift: 'Night' }),
      // She has had a raise in the middle of each pay period.
      ...(person.job === 'Shift lead' && { defaultSplitPayRate: { payRateTypeId: 'HOUR', rate: '28.50' } as const }),
    },
    state: isEmployee ? state : undefined,
    recurring: recurringOf(person, at),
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

const weeksOfPeriod = ({ pays }: Company) => (pays === 'BI_WEEKLY' ? 2 : 1);

/** Whom a company pays in every payroll. */
export const payeesOf = (company: Company): Payee[] => [
  ...company.people.map((person, at) => worker(person, at, company.states[at % company.states.length]!, weeksOfPeriod(company))),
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
      return worker(own, at, company.states[at % company.states.length]!, weeksOfPeriod(company), reasons[at % reasons.length]);
    });
  return haveVendors.includes(company.caid) ? [...workers, vendor(['County Court', 'Garnishment'], vendors.length)] : workers;
}

export const taxesFor = ({ state }: Payee): CheckWithholdingsRecord =>
  state ? taxesOf(state) : { federalWithholdings: [], stateWithholdings: [], localWithholdings: [] };

export function notesOf({ people }: Company): Map<string, WorkerNote[]> {
  const [person] = people;
  const texts = ['Covers the early shift until spring.', 'Asked for the pay card in March.'];
  const notes = texts.map((text, at) => ({ id: `${at + 1}`, text, author: 'Nora Okafor', date: `2026-0${at + 2}-11` }));
  return new Map(person ? [[person.weid, notes]] : []);
}

const frequencies = {
  WEEKLY: { id: '1009913', name: 'Weekly', days: 7, periods: 52 },
  BI_WEEKLY: { id: '1010035', name: 'Biweekly', days: 14, periods: 26 },
} as const;
/** How many of its kind a year has; a payroll outside the schedule is none of any. */
export const periodsOfYear = ({ frequencyType }: PayPeriod): number | undefined =>
  Object.values(frequencies).find(({ id }) => id === frequencyType?.id)?.periods;

/** The firm needs it a banking day before, by five in the afternoon where the company is. */
export function paidOn(checkDate: Date, { zone }: Company): Pick<PayPeriod, 'checkDate' | 'submitDate' | 'submitDateTime'> {
  const submitDate = bankingDayBefore(checkDate);
  const deadline = new TZDateMini(submitDate.getFullYear(), submitDate.getMonth(), submitDate.getDate(), 17, 0, zone);
  return {
    checkDate: CalendarDate.from(checkDate),
    submitDate: CalendarDate.from(submitDate),
    submitDateTime: deadline.toISOString(),
  };
}

/** The payrolls of a company around today: two that are done, the one to enter now, the next, and one outside the schedule. */
export function payPeriodsOf(company: Company, now: Date): PayPeriod[] {
  const { pays: value = 'WEEKLY', weekStartsOn } = company;
  const { days, periods: _periods, ...frequency } = frequencies[value];
  const payday = nextFriday(addDays(now, 2));
  const period = (number: number, id: PayPeriodStatus, due: Date, more: Partial<PayPeriod>): PayPeriod => ({
    primaryId: { entityKey: `${company.clientId}${number}` },
    payPeriodGUID: `payroll-${company.clientId}-${number}`,
    description: '',
    payPeriodStatusType: { id },
    startDate: CalendarDate.from(addDays(due, weekStartsOn - 5 - days)),
    endDate: CalendarDate.from(addDays(due, weekStartsOn - 6)),
    ...paidOn(bankingDayBefore(addDays(due, 1)), company),
    payrollClientInfo: { clientNumber: company.displayId },
    checkCount: 0,
    timeAndAttendanceCheckCount: 0,
    autoDistBlocked: false,
    ...more,
  });
  const scheduled = [-2, -1, 0, 1].map((at) =>
    period(at + 3, at < 0 ? 'RELEASED' : 'INITIAL', addDays(payday, at * days), {
      description: frequency.name,
      frequencyType: { ...frequency, value },
    }),
  );
  const bonuses = period(5, 'INITIAL', addDays(payday, 5), { description: 'Bonuses' });
  return sortBy([...scheduled, bonuses], [({ checkDate }) => checkDate.getDate().getTime()]);
}
