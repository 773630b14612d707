import { isMissing, isRefusal } from '@vandrel/framework/errors';
import type { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { messageStatusOf, type ServerMessage } from '@vandrel/framework/messages';
import { isHidden } from '@vandrel/framework/rights';
import { compact, isEqual, isNil, omit } from 'es-toolkit';
import type {
  CheckChanges,
  CheckRecord,
  ClientPayComponent,
  EntityId,
  PaidPayeesAnswer,
  PartChanges,
  PayeeRecord,
  PayPeriod,
  PayPeriodChange,
  SaveChecksAnswer,
  SaveChecksRequest,
  SubmissionState,
  TotalsRecord,
} from '../records/records';
import {
  answerMessagesOf,
  asPayrollError,
  noAnswer,
  type PayrollKey,
  payrollService,
} from '../service/service';
import { submissionIn } from '../service/shapes';

// Sends changes, and returns complete results. Some services respond without data, or the response
// is lost. The current data is then loaded to see whether the change was saved.

export interface PayPeriodWithTotals {
  payPeriod: PayPeriod;
  /** By group of payees, or for all. */
  totals: Readonly<Record<string, TotalsRecord>>;
}
async function loadPayPeriodWithTotals(key: PayrollKey): Promise<PayPeriodWithTotals> {
  const [payPeriod, totals] = await Promise.all([
    payrollService.payPeriod(key),
    payrollService.groupTotals(key, {
      refreshTotals: true,
      payType: 'ALL',
      getWorkers: true,
      getVendors: true,
    }),
  ]);
  return { payPeriod, totals: { ALL: totals } };
}
/**
 * Returns the payroll and its totals after a change. If the response doesn't include both, they are
 * loaded.
 */
const loadMissingTotals = async (
  key: PayrollKey,
  { payPeriod, totals }: Partial<PayPeriodWithTotals> = {},
): Promise<PayPeriodWithTotals> =>
  payPeriod && totals ? { payPeriod, totals } : loadPayPeriodWithTotals(key);

/**
 * Loads whether a payroll has been submitted, and what delays it. If the service has no submission,
 * the status of the payroll is used.
 */
export async function loadSubmission(key: PayrollKey): Promise<SubmissionState> {
  const submission = await payrollService.submission(key).catch((error) => {
    if (!isMissing(error)) throw error;
  });
  if (submission) return submission;
  const payPeriod = await payrollService.payPeriod(key);
  return submissionIn({ payPeriod })!;
}

export async function changePayPeriod(
  key: PayrollKey,
  change: PayPeriodChange,
): Promise<PayPeriod> {
  const changedPayPeriod = await payrollService.changePayPeriod(key, change);
  if (changedPayPeriod?.primaryId) return changedPayPeriod;
  const payPeriod = await payrollService.payPeriod(key);
  const dates = ['startDate', 'endDate', 'checkDate'] as const;
  const isChanged = dates.every((date) => payPeriod[date]?.day === change[date]);
  if (!isChanged) throw asPayrollError(noAnswer());
  return payPeriod;
}

/**
 * Adds an earning for disability pay. It is found again by its name. Keep `request` for a retry, so
 * that the earning isn't added twice.
 */
export async function addDisabilityPayItem(
  request: IdempotentRequest,
  clientId: string,
  item: { name: string; like: string },
): Promise<ClientPayComponent> {
  let addedComponent: ClientPayComponent | undefined;
  const find = async () => {
    const { clientPayComponents } = await payrollService.clientPayrollData({ clientId });
    addedComponent = clientPayComponents.find(({ name }) => name === item.name);
    return addedComponent !== undefined;
  };
  const add = async () => {
    addedComponent = await payrollService.addDisabilityPayItem({ clientId }, item);
  };
  await request.send(add, find);
  const isAdded = Boolean(addedComponent?.clientPayComponentId) || (await find());
  if (!isAdded) throw asPayrollError(noAnswer());
  return addedComponent!;
}

/** Adds payees to this payroll only, and returns them with their checks. */
export async function addPayees(key: PayrollKey, pks: readonly string[]): Promise<PayeeRecord[]> {
  const added = await payrollService.addPayees(key, { pks });
  if (added.some(({ pk }) => pks.includes(pk))) return added;
  const allPayees = await payrollService.payees(key);
  const addedPayees = allPayees.filter(({ pk }) => pks.includes(pk));
  if (addedPayees.length === 0) throw asPayrollError(noAnswer());
  return addedPayees;
}

/**
 * The payees whose checks were created or changed. If the service doesn't send them, all payees are
 * included.
 */
export interface PaidPayees extends PayPeriodWithTotals {
  payees: PayeeRecord[];
}
export async function awaitPaidPayees(
  key: PayrollKey,
  paying: Promise<PaidPayeesAnswer | undefined>,
): Promise<PaidPayees> {
  const answer = await paying;
  return {
    payees: answer?.payees ?? (await payrollService.payees(key)),
    ...(await loadMissingTotals(key, answer)),
  };
}

export async function deleteCheck(
  key: PayrollKey,
  pk: string,
  checkId: string,
): Promise<PayPeriodWithTotals> {
  const standing = await payrollService.deleteCheck(key, { pk, checkId });
  if (standing?.payPeriod) return loadMissingTotals(key, standing);
  const payees = await payrollService.checks(key, { pks: [pk] });
  const isStillThere = checksOf(payees).some(({ id }) => id.entityKey === checkId);
  if (isStillThere) throw asPayrollError(noAnswer());
  return loadPayPeriodWithTotals(key);
}

export interface SavedChecks
  extends PayPeriodWithTotals,
    Pick<SaveChecksAnswer, 'payPeriodChecks' | 'payEntry407Data'> {
  messages: ServerMessage[];
}
export async function saveChecks(
  key: PayrollKey,
  request: SaveChecksRequest,
): Promise<SavedChecks> {
  const { payPeriodChecks, payPeriod, totals, ...others } = await payrollService
    .saveChecks(key, request)
    .catch((failure) => answerAfterFailure(key, request, failure));
  const messages = answerMessagesOf(others);
  const isConfirmed = !messages.some((message) => messageStatusOf(message) === 'ERROR');
  const checks = payPeriodChecks ?? (await loadSavedChecks(key, request, { isConfirmed }));
  if (checks.length === 0 && messages.length === 0) throw asPayrollError(noAnswer());
  return {
    ...others,
    ...(await loadMissingTotals(key, { payPeriod, totals })),
    messages,
    payPeriodChecks: checks,
  };
}

const checksOf = (payees: readonly PayeeRecord[]) => payees.flatMap(({ checks }) => checks ?? []);

/** True if both ids mean the same check. Some services identify a saved check only by its key. */
export const isSameCheck = (one: EntityId, other: EntityId): boolean =>
  one.correlationId === other.correlationId ||
  (one.entityKey !== undefined && one.entityKey === other.entityKey);

type SaveAnswer = ReturnType<typeof payrollService.saveChecks>;
/**
 * Called after a failed save. If the service has all the checks, only the response was lost, and
 * they are returned. If it has only some, the request may still be running, so the failure is
 * thrown.
 */
async function answerAfterFailure(
  key: PayrollKey,
  request: SaveChecksRequest,
  failure: unknown,
): SaveAnswer {
  if (isRefusal(failure)) throw failure;
  const sentChecks = request.payees.flatMap(({ checks }) => checks);
  const payPeriodChecks = await loadSavedChecks(key, request, { isConfirmed: false }).catch(
    () => [],
  );
  if (payPeriodChecks.length < sentChecks.length) throw failure;
  return { payPeriodChecks };
}

/** `isConfirmed` is true if the service responded without an error. */
interface SaveOutcome {
  isConfirmed: boolean;
}

/** Loads the checks of a save, and returns those that match what was sent. */
async function loadSavedChecks(
  key: PayrollKey,
  { payees }: SaveChecksRequest,
  outcome: SaveOutcome,
): Promise<CheckRecord[]> {
  const pks = payees.map(({ pk }) => pk);
  const storedChecks = checksOf(await payrollService.checks(key, { pks }));
  const savedCheckFor = async (pk: string, sentCheck: CheckChanges) => {
    const storedCheck = storedChecks.find(({ id }) => isSameCheck(id, sentCheck.id));
    if (!storedCheck) return undefined;
    const check = {
      ...storedCheck,
      checkWithholdings: sentCheck.withholdings && (await loadTaxes(key, pk, storedCheck)),
    };
    return isSaved(check, sentCheck, outcome) ? check : undefined;
  };
  const savedChecks = await Promise.all(
    payees.flatMap(({ pk, checks }) => checks.map((sentCheck) => savedCheckFor(pk, sentCheck))),
  );
  return compact(savedChecks);
}

const loadTaxes = (key: PayrollKey, pk: string, { id, checkType }: CheckRecord) =>
  payrollService.withholdings(key, {
    pk,
    correlationId: id.correlationId ?? '',
    isPrecalculated: checkType.value === 'PRE_CALCD',
  });

function isSaved(
  check: CheckRecord,
  { changes, payComponents, withholdings = [] }: CheckChanges,
  outcome: SaveOutcome,
): boolean {
  if (check.id.entityKey === undefined || !hasValues(check, changes, outcome)) return false;

  const lineOf = ({ id, correlationId }: PartChanges<object>) =>
    check.payComponents.find(
      (line) => (id !== null && line.id === id) || line.correlationId === correlationId,
    );
  const areLinesSaved = payComponents.every((sent) => {
    const line = lineOf(sent);
    return sent.changes.deleted ? !line : hasValues(line, sent.changes, outcome);
  });

  const taxes = Object.values(check.checkWithholdings ?? {}).flat();
  const areTaxesSaved = withholdings.every((sent) => {
    const tax = taxes.find(({ id }) => id === sent.id);
    return hasValues(tax, sent.changes, outcome);
  });
  return areLinesSaved && areTaxesSaved;
}

/**
 * True if the record has these values. Values that the user may not see can't be compared, so there
 * the service's response decides.
 */
function hasValues(record: any, changes: object, outcome: SaveOutcome): boolean {
  if (record === undefined) return false;
  // The service calculates the shift's extra pay itself, so it isn't compared.
  const compared = omit(changes, ['shiftDifferential' as never]);
  return Object.entries<any>(compared).every(([name, value]) => {
    // The names of accounts aren't compared, because the service may mask them.
    if (name === 'depositInstructions')
      return value.every((account: object, index: number) =>
        hasValues(record[name]?.[index], omit(account, ['name' as never]), outcome),
      );
    return isHidden(record, name) ? outcome.isConfirmed : isSameValue(record[name], value);
  });
}

/**
 * Compares two values. Figures may be numbers or texts, and chosen items are compared by id because
 * their names may differ.
 */
function isSameValue(one: any, other: any): boolean {
  if (isNil(one) || isNil(other)) return isNil(one) && isNil(other);
  if (one.id !== undefined && one.id === other.id) return true;
  return isEqual(one, other) || (one !== '' && Number(one) === Number(other));
}
