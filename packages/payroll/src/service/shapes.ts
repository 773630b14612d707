import { type Day, today } from '@vandrel/core/day';
import type { AnswerPage } from '@vandrel/framework/answers';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { maskedToLastDigits, withShownValues } from '@vandrel/framework/rights';
import { isNil, isNull, pickBy, uniqBy } from 'es-toolkit';
import { emptyLine } from '../empty-line/empty-line';
import type { PayFrequency } from '../pay-schedule/pay-schedule';
import {
  type CheckRecord,
  type ClientOrganization,
  type ClientPayComponent,
  type EntityId,
  type Figure,
  type KeyOrEntry,
  type OrganizationRecord,
  type PayComponentRecord,
  type PayeeRecord,
  type PayPeriod,
  type PayPeriodStatus,
  type PayRateType,
  type PayrollHold,
  type PayrollHoldsAnswer,
  payPeriodStatuses,
  type SubmissionStanding,
  type SubmitPayrollAnswer,
  type WithholdingRecord,
  type WithholdingsAnswer,
  type WorkerRecord,
} from '../records/records';
import { answerMessagesOf } from './failures';

// Services tell some things in more than one shape. Pages know one of them.

interface Frequency {
  frequencyId?: string;
  frequency?: string;
  frequencyOrder?: number;
}
/** As the dashboard gets payrolls, too. */
interface FlatPayPeriod extends Frequency {
  payPeriodId?: string;
  payPeriodStatusId?: PayPeriodStatus;
  /** The name of the status, where the service has numbered it. */
  payPeriodStatus?: string;
}

/** The names by which payroll knows the frequencies, by their ids. */
const frequencies: Readonly<Record<string, PayFrequency>> = {
  1009913: 'WEEKLY',
  1010035: 'BI_WEEKLY',
  1009603: 'SEMI_MONTHLY',
  1010022: 'MONTHLY',
  1009583: 'QUARTERLY',
  1009561: 'SEMI_ANNUALLY',
  1009644: 'ANNUALLY',
};
/** Outside the schedule there is none. Some services have a name for that, too: by it people would get their wages a second time. */
const scheduled = <Type extends object>(type: Type | null | undefined): Type | null | undefined =>
  Object.values(type ?? {}).includes('FREQUENCY_UNDEFINED') ? undefined : type;
/** As the payroll application knows it. */
export const frequencyTypeOf = ({ frequencyId: id, frequency: name = '', frequencyOrder: sortOrder }: Frequency) =>
  scheduled(id ? { id, name, sortOrder, value: frequencies[id] ?? '' } : undefined);

const dayIn = (day: CalendarDate | string | null | undefined) => (typeof day === 'string' ? CalendarDate.of(day.slice(0, 10)) : day);

/** How a payroll stands; nothing where the service names a status that we don’t know. */
export function payPeriodStatusOf({ payPeriodStatusType: type }: Pick<PayPeriod, 'payPeriodStatusType'>): PayPeriodStatus | undefined {
  const names = [type?.id, type?.value, type?.convertedValue, type?.name].map((name) => `${name}`.toUpperCase());
  return payPeriodStatuses.find((status) => names.includes(status));
}

/** Its pay can’t be changed any more. A status that we don’t know keeps nobody from that. */
export const hasBeenSubmitted = (payPeriod: Pick<PayPeriod, 'payPeriodStatusType'>): boolean =>
  ['SUBMITTED', 'RELEASED'].includes(payPeriodStatusOf(payPeriod) ?? '');

/** A payroll is released some days before its people have their money. */
export const hasBeenPaid = (status: PayPeriodStatus | undefined, checkDay: Day | undefined): boolean =>
  status === 'RELEASED' && Boolean(checkDay) && checkDay! <= today();

export function payPeriodIn(found: PayPeriod & FlatPayPeriod): PayPeriod {
  const { payPeriodId, payPeriodStatusId, payPeriodStatus: name, frequencyId, frequency, frequencyOrder, ...sent } = found;
  const status = sent.payPeriodStatusType?.id ?? payPeriodStatusId;
  return {
    ...sent,
    primaryId: sent.primaryId ?? { entityKey: payPeriodId ?? '' },
    payPeriodStatusType: status && { ...(name && { name }), ...sent.payPeriodStatusType, id: status },
    frequencyType: scheduled(sent.frequencyType) ?? frequencyTypeOf(found),
    startDate: dayIn(sent.startDate),
    endDate: dayIn(sent.endDate),
    checkDate: dayIn(sent.checkDate),
    submitDate: dayIn(sent.submitDate),
  };
}

export const tilePayPeriodStatusOf = (found: Pick<FlatPayPeriod, 'payPeriodStatusId' | 'payPeriodStatus'>) =>
  payPeriodStatusOf(payPeriodIn(found as PayPeriod));

/** How far a document is. Nobody has told the names for that: what sounds neither like waiting nor like a failure is done. */
export function progressIn<Found extends { status: 'STARTED' | 'COMPLETE' | 'FAILED' }>(found: Found): Found {
  const has = (words: RegExp) => words.test(found.status);
  const isWaiting = !found.status || has(/START|PROGRESS|PROCESSING|PENDING|QUEUE|RUNNING|WAIT/i);
  return { ...found, status: isWaiting ? 'STARTED' : has(/FAIL|ERROR|CANCEL|REJECT/i) ? 'FAILED' : 'COMPLETE' };
}

/** An answer that says how the payroll stands after a change. */
export const standingIn = <Found extends { payPeriod?: PayPeriod } | undefined>(found: Found): Found =>
  found?.payPeriod ? { ...found, payPeriod: payPeriodIn(found.payPeriod) } : found;

/** What a submission has brought to know, and what holds a payroll up, may stand beside the payroll itself. */
type Beside = SubmitPayrollAnswer & PayrollHoldsAnswer;
export function submissionIn(found: Partial<SubmissionStanding & Beside>): SubmissionStanding | undefined {
  const { payPeriod, holds, submission, payrollHolds, wireTransfer, ...beside } = standingIn(found);
  if (!payPeriod) return undefined;
  const isBeside = hasBeenSubmitted(payPeriod) || beside.submittedAt || beside.submitPayrollResponse;
  const told = submission === undefined && isBeside ? beside : submission;
  // The service may have a name of its own for that.
  const isUnnamed = told && !payPeriodStatusOf(payPeriod);
  return {
    payPeriod: isUnnamed ? { ...payPeriod, payPeriodStatusType: { ...payPeriod.payPeriodStatusType, value: 'SUBMITTED' } } : payPeriod,
    holds: holds ?? { payrollHolds: payrollHolds ?? holdsIn(payPeriod), wireTransfer },
    submission: told && { ...told, messages: answerMessagesOf(told.messages?.length ? told : beside) },
  };
}
/** Some services tell what holds up a payroll only where they tell how it stands. */
const holdsIn = ({ holds, payPeriodHolds, holdDescriptions }: PayPeriod): PayrollHold[] | undefined =>
  (holds ?? payPeriodHolds)?.map((_, at) => ({ id: -1, message: holdDescriptions?.[at] }));

export const payPeriodsIn = (found: AnswerPage<PayPeriod>): AnswerPage<PayPeriod> => ({ ...found, rows: found.rows.map(payPeriodIn) });

/** The lines of a check in a list for each kind. Some stand in two of them. */
const lists = {
  addsToPayEarnings: 'earning',
  payEarnings: 'earning',
  blockedPayEarnings: 'earning',
  otherItemEarnings: 'otherItem',
  deductions: 'deduction',
} as const;
type ListedLine = PayComponentRecord & { clientPayComponentID?: { entityKey: string } };
type Lists = Partial<Record<keyof typeof lists, ListedLine[] | null>>;

function linesIn(check: CheckRecord & Lists): PayComponentRecord[] | undefined {
  const known = (Object.keys(lists) as (keyof typeof lists)[]).filter((name) => check[name] !== undefined);
  // Services may leave out lists that have nothing in them: but what a person has been paid stands somewhere.
  const isPaid =
    check.checkType?.value !== 'VENDOR' && [check.grossAmount, check.deductionAmount].some((figure) => Number(figure ?? 0) !== 0);
  if (check.payComponents || (known.length === 0 && isPaid)) return check.payComponents ?? undefined;
  const lines = known.flatMap((name) =>
    // Null where there are none of that kind.
    (check[name] ?? []).map(({ clientPayComponentID, ...line }) => ({
      ...line,
      kind: lists[name],
      clientPayCompId: line.clientPayCompId ?? clientPayComponentID?.entityKey,
    })),
  );
  return uniqBy(lines, (line) => line.id ?? line.correlationId);
}

/** A line without some figures, where null may also mean that there is none. */
export const withoutFigures = (record: PayComponentRecord, names: readonly string[]): PayComponentRecord =>
  withShownValues(record, Object.fromEntries(names.map((name) => [name, null])));

// What a service has left out is nothing. Undefined would not be sent when somebody sets it back, and what they had entered would be paid.

const noMethod = { calcTypeId: null, overtimeFactor: null };
const rateTypes: readonly unknown[] = ['HOUR', 'UNIT', 'AMOUNT'] satisfies PayRateType[];
/** A service may number which of a worker’s rates it is: most pay for hours, those of the salaried are their salary. */
const withRateType = <Part extends { payRateTypeId: PayRateType }>(part: Part, usual: PayRateType = 'HOUR'): Part =>
  isNil(part.payRateTypeId) || rateTypes.includes(part.payRateTypeId) ? part : { ...part, payRateTypeId: usual };
export const componentIn = (component: ClientPayComponent): ClientPayComponent => withRateType({ ...noMethod, ...component });
/** What a line doesn’t have. */
const none = { ...pickBy(emptyLine, isNull), ...noMethod };
/** It may be left out what a line doesn’t have, that it isn’t stored yet, that nothing is hidden, and that it stands on the first row. */
const lineIn = ({ masked, displaySeq, name, ...sent }: PayComponentRecord): PayComponentRecord => {
  const line = withRateType(sent);
  // Once it is stored, its id may be all that it is known by.
  const correlationId = line.correlationId ?? line.id;
  const found = { ...none, ...line, correlationId, masked: masked ?? [], displaySeq: displaySeq ?? 0, name: name ?? '' };
  return masked?.length ? withoutFigures(found, masked) : found;
};
const emptyCheck: Partial<CheckRecord> = {
  overdStartDate: null,
  overdEndDate: null,
  isDirectDepositBlocked: false,
  isTimeOffBlocked: false,
  amount: null,
  grossAmount: null,
  taxAmount: null,
  deductionAmount: null,
  netPayAmount: null,
};
/** The keys of a check may stand beside its other fields. */
const keysIn = ({ id, correlationId }: { id?: EntityId | string | null; correlationId?: string }): EntityId | undefined =>
  typeof id === 'object' && id ? id : correlationId ? { entityKey: id ?? undefined, correlationId } : undefined;
export function checkIn(sent: CheckRecord): CheckRecord {
  const { checkWithholdings } = sent;
  const id = keysIn(sent);
  // Half a check has none: whoever takes it in says so.
  const payComponents = linesIn(sent)?.map(lineIn) as PayComponentRecord[];
  return {
    ...emptyCheck,
    ...sent,
    // One that isn’t saved yet has no key: some services say so with a null. Once it is, its key may be all that it is known by.
    ...(id && { id: { ...id, entityKey: id.entityKey ?? undefined, correlationId: id.correlationId ?? id.entityKey } }),
    payComponents,
    ...(checkWithholdings && { checkWithholdings: taxesIn(checkWithholdings) }),
  };
}

/** Whatever a service sends of the number by which the tax office knows somebody: the page gets its last four digits. */
const endOf = (number: string) => maskedToLastDigits(`${number}`);
/** Some services write a person's name where those of people have it, and rates as a list. */
interface SentWorker extends Omit<WorkerRecord, 'allPayRates'> {
  allPayRates?: WorkerRecord['allPayRates'] | { payRateTypeId: PayRateType; rate: Figure }[];
  masked?: string[];
  personal?: { demographic?: WorkerRecord['demographics'] };
}
function ratesIn(sent: SentWorker['allPayRates'], usual?: PayRateType): WorkerRecord['allPayRates'] {
  if (!sent) return sent;
  const rates = Array.isArray(sent) ? sent : Object.entries(sent).map(([id, rate]) => ({ payRateTypeId: id as PayRateType, rate }));
  // Of several for the same, the first is the usual one.
  const byType = uniqBy(
    rates.map((one) => withRateType(one, usual)),
    ({ payRateTypeId }) => payRateTypeId,
  );
  return Object.fromEntries(byType.map(({ payRateTypeId, rate }) => [payRateTypeId, rate]));
}
const withRates = (
  { allPayRates, defaultSplitPayRate: split, ...worker }: Omit<SentWorker, 'personal'>,
  usual?: PayRateType,
): WorkerRecord => ({
  ...worker,
  allPayRates: ratesIn(allPayRates, usual),
  ...(split && { defaultSplitPayRate: withRateType(split, usual) }),
});
const standings = ['Active', 'Inactive', 'Terminated', 'Transferred'];
/** Whether somebody has left or is on leave, by our name for it: a service may write "TERMINATED", or have a wording of its own beside that. */
function withStanding<Worker extends Pick<WorkerRecord, 'employmentStatusType'>>(worker: Worker): Worker {
  const type = worker.employmentStatusType;
  const told = Object.values(type ?? {}).map((name) => `${name}`.toUpperCase());
  const name = standings.find((standing) => told.includes(standing.toUpperCase()));
  return name ? { ...worker, employmentStatusType: { ...type, name } } : worker;
}
export function workerIn({ ssn, fein, organizationRates, personal, ...sent }: SentWorker, isSalaried = false): WorkerRecord {
  const usual = isSalaried ? 'AMOUNT' : 'HOUR';
  const worker = withStanding(withRates(sent, usual));
  return {
    ...(personal?.demographic && { demographics: personal.demographic }),
    // Without any rate there may be no list of them. Null would say that the user may not see them: that is for their rights to say.
    ...(worker.allPayRates || sent.masked?.includes('allPayRates') ? worker : withShownValues(worker, { allPayRates: {} })),
    // Rates of who knows which department are nobody’s.
    ...(organizationRates && {
      organizationRates: organizationRates.flatMap((one) => (one.organization ? { ...one, rates: ratesIn(one.rates, usual) ?? {} } : [])),
    }),
    ...(ssn && { ssn: endOf(ssn) }),
    ...(fein && { fein: endOf(fein) }),
  };
}

export const payeeIn = ({ worker, checks, ...payee }: PayeeRecord): PayeeRecord => ({
  ...payee,
  ...(worker && { worker: workerIn(worker, payee.workerPayType === 'SALARY') }),
  ...(checks && { checks: checks.map(checkIn) }),
});

const emptyTax: Partial<WithholdingRecord> = {
  state: null,
  selectedCalculationMethod: null,
  amount: null,
  percent: null,
  additionalAmount: null,
  overrideAdditionalAmount: null,
  additionalPercent: null,
  overrideAdditionalPercent: null,
  doNotWithhold: false,
  percentOfEarningsTaxed: null,
  allocation: null,
  taxAmount: null,
};
/** By one of its names. */
const textIn = (entry: KeyOrEntry<string> | null = null) =>
  typeof entry === 'string' ? entry : (entry?.value ?? entry?.name ?? entry?.id ?? null);
/** Where a tax has no key, it is known by what it is called. */
function taxIn(tax: WithholdingRecord): WithholdingRecord {
  const { id, name, availableCalculationMethods: methods }: Partial<WithholdingRecord> = tax;
  const state = textIn(tax.state);
  return {
    ...emptyTax,
    ...tax,
    state,
    id: id ?? [state, tax.regulationName, name].filter(Boolean).join(' '),
    name: name ?? tax.regulationName,
    availableCalculationMethods: methods ?? [],
  };
}
export const taxesIn = ({ federalWithholdings, stateWithholdings, localWithholdings }: WithholdingsAnswer) => ({
  federalWithholdings: (federalWithholdings ?? []).map(taxIn),
  stateWithholdings: (stateWithholdings ?? []).map(taxIn),
  localWithholdings: (localWithholdings ?? []).map(taxIn),
});

type FoundOrganization = Partial<OrganizationRecord & ClientOrganization>;
/** They may have names of their own, and stand in a member of one record. */
export const organizationsIn = (found: readonly (FoundOrganization & { organizations?: FoundOrganization[] | null })[]) =>
  found.flatMap((one) => ('organizations' in one ? (one.organizations ?? []) : one)).map(organizationIn);
function organizationIn({ organizationId = '', shortName = '', fullOrganizationPath, ...sent }: FoundOrganization): OrganizationRecord {
  const { id = organizationId, name = shortName, path = fullOrganizationPath ?? '' } = sent;
  return { hasChildren: false, ...sent, id, name, path, fullName: sent.fullName ?? [path, name].filter(Boolean).join(', ') };
}
