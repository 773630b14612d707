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
  type KeyOrEntry,
  type NumberOrText,
  type OrganizationRecord,
  type PayComponentRecord,
  type PayeeRecord,
  type PayPeriod,
  type PayPeriodStatus,
  type PayRateType,
  type PayrollHold,
  type PayrollHoldsAnswer,
  payPeriodStatuses,
  type SubmissionState,
  type SubmitPayrollAnswer,
  type TimeAnalysis,
  type WithholdingRecord,
  type WithholdingsAnswer,
  type WorkerRecord,
} from '../records/records';
import { answerMessagesOf } from './failures';

// Converts responses to the one format that pages use, because services send some data in several.

interface Frequency {
  frequencyId?: string;
  frequency?: string;
  frequencyOrder?: number;
}
/** The format of a payroll for the dashboard. Some services use it here as well. */
interface FlatPayPeriod extends Frequency {
  payPeriodId?: string;
  payPeriodStatusId?: PayPeriodStatus;
  /** The name of the status, if the service sends a numeric id. */
  payPeriodStatus?: string;
}

/** Payroll's names for the pay frequencies, by id. */
const frequencies: Readonly<Record<string, PayFrequency>> = {
  1009913: 'WEEKLY',
  1010035: 'BI_WEEKLY',
  1009603: 'SEMI_MONTHLY',
  1010022: 'MONTHLY',
  1009583: 'QUARTERLY',
  1009561: 'SEMI_ANNUALLY',
  1009644: 'ANNUALLY',
};
/**
 * Returns undefined for payrolls outside the schedule. Some services send a special name for that.
 * If it counted as a frequency, workers would get their wages twice.
 */
const undefinedUnlessScheduled = <Type extends object>(
  type: Type | null | undefined,
): Type | null | undefined =>
  Object.values(type ?? {}).includes('FREQUENCY_UNDEFINED') ? undefined : type;
/** Returns the frequency in the format of the payroll application. */
export const frequencyTypeOf = ({
  frequencyId: id,
  frequency: name = '',
  frequencyOrder: sortOrder,
}: Frequency) =>
  undefinedUnlessScheduled(id ? { id, name, sortOrder, value: frequencies[id] ?? '' } : undefined);

const dayIn = (day: CalendarDate | string | null | undefined) =>
  typeof day === 'string' ? CalendarDate.of(day.slice(0, 10)) : day;

/** Returns the status of a payroll. Undefined if the service sends an unknown one. */
export function payPeriodStatusOf({
  payPeriodStatusType: type,
}: Pick<PayPeriod, 'payPeriodStatusType'>): PayPeriodStatus | undefined {
  const names = [type?.id, type?.value, type?.convertedValue, type?.name].map((name) =>
    `${name}`.toUpperCase(),
  );
  return payPeriodStatuses.find((status) => names.includes(status));
}

/** True if the pay can't be changed any more. A payroll with an unknown status can be changed. */
export const hasBeenSubmitted = (payPeriod: Pick<PayPeriod, 'payPeriodStatusType'>): boolean =>
  ['SUBMITTED', 'RELEASED'].includes(payPeriodStatusOf(payPeriod) ?? '');

/** True once the workers have their money. That is some days after the payroll is released. */
export const hasBeenPaid = (
  status: PayPeriodStatus | undefined,
  checkDay: Day | undefined,
): boolean => status === 'RELEASED' && Boolean(checkDay) && checkDay! <= today();

export function payPeriodIn(found: PayPeriod & FlatPayPeriod): PayPeriod {
  const {
    payPeriodId,
    payPeriodStatusId,
    payPeriodStatus: name,
    frequencyId,
    frequency,
    frequencyOrder,
    ...sent
  } = found;
  const status = sent.payPeriodStatusType?.id ?? payPeriodStatusId;
  return {
    ...sent,
    primaryId: sent.primaryId ?? { entityKey: payPeriodId ?? '' },
    payPeriodStatusType: status && {
      ...(name && { name }),
      ...sent.payPeriodStatusType,
      id: status,
    },
    frequencyType: undefinedUnlessScheduled(sent.frequencyType) ?? frequencyTypeOf(found),
    startDate: dayIn(sent.startDate),
    endDate: dayIn(sent.endDate),
    checkDate: dayIn(sent.checkDate),
    submitDate: dayIn(sent.submitDate),
  };
}

export const tilePayPeriodStatusOf = (
  found: Pick<FlatPayPeriod, 'payPeriodStatusId' | 'payPeriodStatus'>,
) => payPeriodStatusOf(payPeriodIn(found as PayPeriod));

/**
 * Returns the progress of a document. The service's names for it aren't documented, so any status
 * that means neither waiting nor failure counts as complete.
 */
export function progressIn<Found extends { status: 'STARTED' | 'COMPLETE' | 'FAILED' }>(
  found: Found,
): Found {
  const { status } = found;
  const isWaiting = !status || /START|PROGRESS|PROCESSING|PENDING|QUEUE|RUNNING|WAIT/i.test(status);
  if (isWaiting) return { ...found, status: 'STARTED' };
  const hasFailed = /FAIL|ERROR|CANCEL|REJECT/i.test(status);
  return { ...found, status: hasFailed ? 'FAILED' : 'COMPLETE' };
}

/**
 * Normalizes the hours read from a file. Services may omit people's empty values, and send figures
 * as numbers.
 */
export const timeAnalysisIn = ({ preview, ...found }: TimeAnalysis): TimeAnalysis => ({
  ...found,
  preview: preview && {
    ...preview,
    workerChecks: preview.workerChecks?.map((check) => ({
      ...check,
      payComponents: (check.payComponents ?? []).map(({ cltPcId, value, ...component }) => ({
        ...component,
        cltPcId: cltPcId ?? undefined,
        value: isNil(value) ? null : `${value}`,
      })),
    })),
  },
});

/** Normalizes the pay period in a response that includes the state of the payroll. */
export const withNormalizedPayPeriod = <Found extends { payPeriod?: PayPeriod } | undefined>(
  found: Found,
): Found => (found?.payPeriod ? { ...found, payPeriod: payPeriodIn(found.payPeriod) } : found);

/** The results of a submission, and the holds, may be in the same record as the payroll itself. */
type SentSubmission = Partial<SubmissionState & SubmitPayrollAnswer & PayrollHoldsAnswer>;
export function submissionIn(sent: SentSubmission): SubmissionState | undefined {
  const {
    payPeriod,
    holds,
    submission: separateSubmission,
    payrollHolds,
    wireTransfer,
    ...sameRecord
  } = withNormalizedPayPeriod(sent);
  if (!payPeriod) return undefined;
  const isInSameRecord =
    separateSubmission === undefined &&
    (hasBeenSubmitted(payPeriod) || sameRecord.submittedAt || sameRecord.submitPayrollResponse);
  const submission = isInSameRecord ? sameRecord : separateSubmission;
  const hasOwnStatusName = submission && !payPeriodStatusOf(payPeriod);
  return {
    payPeriod: hasOwnStatusName
      ? {
          ...payPeriod,
          payPeriodStatusType: { ...payPeriod.payPeriodStatusType, value: 'SUBMITTED' },
        }
      : payPeriod,
    holds: holds ?? { payrollHolds: payrollHolds ?? holdsIn(payPeriod), wireTransfer },
    submission: submission && {
      ...submission,
      messages: answerMessagesOf(submission.messages?.length ? submission : sameRecord),
    },
  };
}
/** Some services send the holds only as part of the pay period. */
const holdsIn = ({
  holds,
  payPeriodHolds,
  holdDescriptions,
}: PayPeriod): PayrollHold[] | undefined =>
  (holds ?? payPeriodHolds)?.map((_, index) => ({ id: -1, message: holdDescriptions?.[index] }));

export const payPeriodsIn = (found: AnswerPage<PayPeriod>): AnswerPage<PayPeriod> => ({
  ...found,
  rows: found.rows.map(payPeriodIn),
});

/** The kind of each list of lines that a check can have. Some lines are in two lists. */
const kindByList = {
  addsToPayEarnings: 'earning',
  payEarnings: 'earning',
  blockedPayEarnings: 'earning',
  otherItemEarnings: 'otherItem',
  deductions: 'deduction',
} as const;
type ListedLine = PayComponentRecord & { clientPayComponentID?: { entityKey: string } };
type ListName = keyof typeof kindByList;
type Lists = Partial<Record<ListName, ListedLine[] | null>>;

function linesIn(check: CheckRecord & Lists): PayComponentRecord[] | undefined {
  if (check.payComponents) return check.payComponents;
  const sentLists = (Object.keys(kindByList) as ListName[]).filter(
    (name) => check[name] !== undefined,
  );
  // Services may omit empty lists. But if the check pays something, at least one list is needed.
  const paysSomething =
    check.checkType?.value !== 'VENDOR' &&
    [check.grossAmount, check.deductionAmount].some((figure) => Number(figure ?? 0) !== 0);
  if (sentLists.length === 0 && paysSomething) return undefined;
  const lines = sentLists.flatMap((name) =>
    // A list may be null if it is empty.
    (check[name] ?? []).map(({ clientPayComponentID, ...line }) => ({
      ...line,
      kind: kindByList[name],
      clientPayCompId: line.clientPayCompId ?? clientPayComponentID?.entityKey,
    })),
  );
  return uniqBy(lines, (line) => line.id ?? line.correlationId);
}

/**
 * Returns a line whose named figures are null. Here, null means that there is no value, and not
 * that it is hidden.
 */
export const withoutFigures = (
  record: PayComponentRecord,
  names: readonly string[],
): PayComponentRecord =>
  withShownValues(record, Object.fromEntries(names.map((name) => [name, null])));

// Missing values are set to null. With undefined, resetting a field wouldn't be sent, and the old
// entry would be paid.

const noCalculation = { calcTypeId: null, overtimeFactor: null };
const rateTypes: readonly unknown[] = ['HOUR', 'UNIT', 'AMOUNT'] satisfies PayRateType[];
/**
 * Some services send a numeric rate type. It is replaced by the usual one: hours for most workers,
 * and the amount for those with a salary.
 */
const withRateType = <Part extends { payRateTypeId: PayRateType }>(
  part: Part,
  usual: PayRateType = 'HOUR',
): Part =>
  isNil(part.payRateTypeId) || rateTypes.includes(part.payRateTypeId)
    ? part
    : { ...part, payRateTypeId: usual };
export const componentIn = (component: ClientPayComponent): ClientPayComponent =>
  withRateType({ ...noCalculation, ...component });
/** The default values of a line. All are null. */
const nullFields = { ...pickBy(emptyLine, isNull), ...noCalculation };
/**
 * Normalizes a line. Services may omit empty fields, the id of an unsaved line, an empty `masked`,
 * and the row if it is the first.
 */
const lineIn = ({ masked, displaySeq, name, ...sent }: PayComponentRecord): PayComponentRecord => {
  const line = {
    ...nullFields,
    ...withRateType(sent),
    // Once a line is saved, some services send only its id.
    correlationId: sent.correlationId ?? sent.id,
    masked: masked ?? [],
    displaySeq: displaySeq ?? 0,
    name: name ?? '',
  };
  return masked?.length ? withoutFigures(line, masked) : line;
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
/** Returns the ids of a check. Some services put them next to the other fields. */
function checkIdIn({
  id,
  correlationId,
}: {
  id?: EntityId | string | null;
  correlationId?: string;
}): EntityId | undefined {
  if (typeof id === 'object' && id) return id;
  return correlationId ? { entityKey: id ?? undefined, correlationId } : undefined;
}
export function checkIn(sent: CheckRecord): CheckRecord {
  const { checkWithholdings } = sent;
  const id = checkIdIn(sent);
  // An incomplete check has no lines. `PayrollPayee` then throws an error.
  const payComponents = linesIn(sent)?.map(lineIn) as PayComponentRecord[];
  return {
    ...emptyCheck,
    ...sent,
    // An unsaved check has no key, which some services send as null. A saved check may have only
    // its key.
    ...(id && {
      id: {
        ...id,
        entityKey: id.entityKey ?? undefined,
        correlationId: id.correlationId ?? id.entityKey,
      },
    }),
    payComponents,
    ...(checkWithholdings && { checkWithholdings: taxesIn(checkWithholdings) }),
  };
}

/** Returns only the last four digits of a tax number, whatever the service sends. */
const lastDigitsOf = (number: string) => maskedToLastDigits(`${number}`);
/**
 * The formats in which services send a worker. The name may be in `personal`, and the rates may be
 * a list.
 */
interface SentWorker extends Omit<WorkerRecord, 'allPayRates'> {
  allPayRates?: WorkerRecord['allPayRates'] | { payRateTypeId: PayRateType; rate: NumberOrText }[];
  masked?: string[];
  personal?: { demographic?: WorkerRecord['demographics'] };
}
function ratesIn(
  sentRates: SentWorker['allPayRates'],
  usualRateType?: PayRateType,
): WorkerRecord['allPayRates'] {
  if (!sentRates) return sentRates;
  const rates = Array.isArray(sentRates)
    ? sentRates
    : Object.entries(sentRates).map(([id, rate]) => ({ payRateTypeId: id as PayRateType, rate }));
  // If there are several rates of one type, the first is the usual one.
  const byType = uniqBy(
    rates.map((rate) => withRateType(rate, usualRateType)),
    ({ payRateTypeId }) => payRateTypeId,
  );
  return Object.fromEntries(byType.map(({ payRateTypeId, rate }) => [payRateTypeId, rate]));
}
const withRates = (
  { allPayRates, defaultSplitPayRate: split, ...worker }: Omit<SentWorker, 'personal'>,
  usualRateType?: PayRateType,
): WorkerRecord => ({
  ...worker,
  allPayRates: ratesIn(allPayRates, usualRateType),
  ...(split && { defaultSplitPayRate: withRateType(split, usualRateType) }),
});
const employmentStatuses = ['Active', 'Inactive', 'Terminated', 'Transferred'];
/**
 * Normalizes the employment status, such as terminated or on leave. Services may write it in
 * capitals, or add their own description.
 */
function withEmploymentStatus<Worker extends Pick<WorkerRecord, 'employmentStatusType'>>(
  worker: Worker,
): Worker {
  const type = worker.employmentStatusType;
  const sentNames = Object.values(type ?? {}).map((text) => `${text}`.toUpperCase());
  const name = employmentStatuses.find((status) => sentNames.includes(status.toUpperCase()));
  return name ? { ...worker, employmentStatusType: { ...type, name } } : worker;
}
export function workerIn(
  { ssn, fein, organizationRates, personal, ...sent }: SentWorker,
  { isSalaried = false } = {},
): WorkerRecord {
  const usualRateType = isSalaried ? 'AMOUNT' : 'HOUR';
  const worker = withEmploymentStatus(withRates(sent, usualRateType));
  const hasRates = worker.allPayRates || sent.masked?.includes('allPayRates');
  // Rates without a department can't be used.
  const ratesOfDepartments = organizationRates?.filter(({ organization }) => organization);
  return {
    ...(personal?.demographic && { demographics: personal.demographic }),
    // Without any rate, the list may be missing. It becomes an empty record, because null would
    // mean that the user may not see the rates.
    ...(hasRates ? worker : withShownValues(worker, { allPayRates: {} })),
    ...(ratesOfDepartments && {
      organizationRates: ratesOfDepartments.map((department) => ({
        ...department,
        rates: ratesIn(department.rates, usualRateType) ?? {},
      })),
    }),
    ...(ssn && { ssn: lastDigitsOf(ssn) }),
    ...(fein && { fein: lastDigitsOf(fein) }),
  };
}

export const payeeIn = ({ worker, checks, ...payee }: PayeeRecord): PayeeRecord => ({
  ...payee,
  ...(worker && { worker: workerIn(worker, { isSalaried: payee.workerPayType === 'SALARY' }) }),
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
/** Returns the text of an entry, from whichever field has it. */
const textIn = (entry: KeyOrEntry<string> | null = null) =>
  typeof entry === 'string' ? entry : (entry?.value ?? entry?.name ?? entry?.id ?? null);
/** Normalizes a tax. Without an id, it is identified by its name. */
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
export const taxesIn = ({
  federalWithholdings,
  stateWithholdings,
  localWithholdings,
}: WithholdingsAnswer) => ({
  federalWithholdings: (federalWithholdings ?? []).map(taxIn),
  stateWithholdings: (stateWithholdings ?? []).map(taxIn),
  localWithholdings: (localWithholdings ?? []).map(taxIn),
});

type FoundOrganization = Partial<OrganizationRecord & ClientOrganization>;
/** Normalizes departments. Some services use other field names, or put the list into a record. */
export const organizationsIn = (
  found: readonly (FoundOrganization & { organizations?: FoundOrganization[] | null })[],
) =>
  found
    .flatMap((row) => ('organizations' in row ? (row.organizations ?? []) : row))
    .map(organizationIn);
function organizationIn({
  organizationId = '',
  shortName = '',
  fullOrganizationPath,
  ...sent
}: FoundOrganization): OrganizationRecord {
  const { id = organizationId, name = shortName, path = fullOrganizationPath ?? '' } = sent;
  return {
    hasChildren: false,
    ...sent,
    id,
    name,
    path,
    fullName: sent.fullName ?? [path, name].filter(Boolean).join(', '),
  };
}
