import { isMissing, isRefusal } from '@vandrel/framework/errors';
import type { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { messageStatusOf, type ServerMessage } from '@vandrel/framework/messages';
import { isHidden } from '@vandrel/framework/rights';
import { isEqual, isNil, omit } from 'es-toolkit';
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
  SubmissionStanding,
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

export interface Standing {
  payPeriod: PayPeriod;
  /** By group of payees, or for all. */
  totals: Readonly<Record<string, TotalsRecord>>;
}
async function standingOf(key: PayrollKey): Promise<Standing> {
  const all = { refreshTotals: true, payType: 'ALL', getWorkers: true, getVendors: true };
  const [payPeriod, totals] = await Promise.all([
    payrollService.payPeriod(key),
    payrollService.groupTotals(key, all),
  ]);
  return { payPeriod, totals: { ALL: totals } };
}
/**
 * Returns the state of the payroll after a change. If the response doesn't include it, it is
 * loaded.
 */
const standingAfter = async (
  key: PayrollKey,
  { payPeriod, totals }: Partial<Standing> = {},
): Promise<Standing> => (payPeriod && totals ? { payPeriod, totals } : standingOf(key));

/**
 * Loads whether a payroll has been submitted, and what delays it. If the service has no submission,
 * the status of the payroll is used.
 */
export async function submissionOf(key: PayrollKey): Promise<SubmissionStanding> {
  const found = await payrollService.submission(key).catch((error) => {
    if (!isMissing(error)) throw error;
  });
  return found ?? submissionIn({ payPeriod: await payrollService.payPeriod(key) })!;
}

export async function changePayPeriod(
  key: PayrollKey,
  wanted: PayPeriodChange,
): Promise<PayPeriod> {
  const answer = await payrollService.changePayPeriod(key, wanted);
  if (answer?.primaryId) return answer;
  const payPeriod = await payrollService.payPeriod(key);
  const days = ['startDate', 'endDate', 'checkDate'] as const;
  if (days.some((day) => payPeriod[day]?.day !== wanted[day])) throw asPayrollError(noAnswer());
  return payPeriod;
}

/**
 * Adds an earning for disability pay. It is found again by its name. Keep `entry` for a retry, so
 * that the earning isn't added twice.
 */
export async function addDisabilityPayItem(
  entry: IdempotentRequest,
  clientId: string,
  item: { name: string; like: string },
): Promise<ClientPayComponent> {
  let added: ClientPayComponent | undefined;
  const find = async () => {
    const { clientPayComponents } = await payrollService.clientPayrollData({ clientId });
    added = clientPayComponents.find(({ name }) => name === item.name);
    return added !== undefined;
  };
  const add = async () => {
    added = await payrollService.addDisabilityPayItem({ clientId }, item);
  };
  await entry.send(add, find);
  if (!added?.clientPayComponentId && !(await find())) throw asPayrollError(noAnswer());
  return added!;
}

/** Adds payees to this payroll only, and returns them with their checks. */
export async function addPayees(key: PayrollKey, pks: readonly string[]): Promise<PayeeRecord[]> {
  const added = await payrollService.addPayees(key, { pks });
  if (added.some(({ pk }) => pks.includes(pk))) return added;
  const all = await payrollService.payees(key);
  const found = all.filter(({ pk }) => pks.includes(pk));
  if (found.length === 0) throw asPayrollError(noAnswer());
  return found;
}

/**
 * The payees whose checks were created or changed. If the service doesn't send them, all payees are
 * included.
 */
export interface PaidPayees extends Standing {
  payees: PayeeRecord[];
}
export async function awaitPaidPayees(
  key: PayrollKey,
  paying: Promise<PaidPayeesAnswer | undefined>,
): Promise<PaidPayees> {
  const found = await paying;
  return {
    payees: found?.payees ?? (await payrollService.payees(key)),
    ...(await standingAfter(key, found)),
  };
}

export async function deleteCheck(key: PayrollKey, pk: string, checkId: string): Promise<Standing> {
  const standing = await payrollService.deleteCheck(key, { pk, checkId });
  if (standing?.payPeriod) return standingAfter(key, standing);
  const checks = checksOf(await payrollService.checks(key, { pks: [pk] }));
  if (checks.some(({ id }) => id.entityKey === checkId)) throw asPayrollError(noAnswer());
  return standingOf(key);
}

export interface SavedChecks
  extends Standing,
    Pick<SaveChecksAnswer, 'payPeriodChecks' | 'payEntry407Data'> {
  messages: ServerMessage[];
}
export async function saveChecks(
  key: PayrollKey,
  request: SaveChecksRequest,
): Promise<SavedChecks> {
  const { payPeriodChecks, payPeriod, totals, ...said } = await payrollService
    .saveChecks(key, request)
    .catch((failure) => arrived(key, request, failure));
  const messages = answerMessagesOf(said);
  const isRefused = messages.some((message) => messageStatusOf(message) === 'ERROR');
  const checks = payPeriodChecks ?? (await storedOf(key, request, !isRefused));
  if (checks.length === 0 && messages.length === 0) throw asPayrollError(noAnswer());
  return {
    ...said,
    ...(await standingAfter(key, { payPeriod, totals })),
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
async function arrived(key: PayrollKey, request: SaveChecksRequest, failure: unknown): SaveAnswer {
  if (isRefusal(failure)) throw failure;
  const payPeriodChecks = await storedOf(key, request, false).catch(() => []);
  if (payPeriodChecks.length < request.payees.flatMap(({ checks }) => checks).length) throw failure;
  return { payPeriodChecks };
}

/**
 * Returns the saved checks that match what was sent. `isSaid` is true if the service responded
 * without an error.
 */
async function storedOf(
  key: PayrollKey,
  { payees }: SaveChecksRequest,
  isSaid: boolean,
): Promise<CheckRecord[]> {
  const stored = checksOf(await payrollService.checks(key, { pks: payees.map(({ pk }) => pk) }));
  const found = payees.flatMap(({ pk, checks }) =>
    checks.map(async (sent) => {
      const record = stored.find(({ id }) => isSameCheck(id, sent.id));
      if (!record) return [];
      const { correlationId = '' } = record.id;
      const checkWithholdings =
        sent.withholdings &&
        (await payrollService.withholdings(
          key,
          { pk, correlationId },
          record.checkType.value === 'PRE_CALCD',
        ));
      const check = { ...record, checkWithholdings };
      return isStored(check, sent, isSaid) ? [check] : [];
    }),
  );
  return (await Promise.all(found)).flat();
}

function isStored(
  check: CheckRecord,
  { changes, payComponents, withholdings = [] }: CheckChanges,
  isSaid: boolean,
): boolean {
  const taxes = Object.values(check.checkWithholdings ?? {}).flat();
  const lineOf = ({ id, correlationId }: PartChanges<object>) =>
    check.payComponents.find(
      (line) => (id !== null && line.id === id) || line.correlationId === correlationId,
    );
  return (
    check.id.entityKey !== undefined &&
    holds(check, changes, isSaid) &&
    payComponents.every((sent) =>
      sent.changes.deleted ? !lineOf(sent) : holds(lineOf(sent), sent.changes, isSaid),
    ) &&
    withholdings.every((sent) =>
      holds(
        taxes.find(({ id }) => id === sent.id),
        sent.changes,
        isSaid,
      ),
    )
  );
}

/**
 * True if the record has these values. Values that the user may not see can't be compared, so there
 * the service's response decides.
 */
const holds = (record: object | undefined, changes: object, isSaid: boolean): boolean =>
  record !== undefined &&
  // The service calculates the shift's extra pay itself, so it isn't compared.
  Object.entries<any>(omit(changes, ['shiftDifferential' as never])).every(([name, value]) => {
    const now = (record as any)[name];
    if (name === 'depositInstructions')
      return value.every((one: object, index: number) =>
        holds(now?.[index], omit(one, ['name' as never]), isSaid),
      );
    return isHidden(record, name) ? isSaid : isSame(now, value);
  });

/**
 * Compares two values. Figures may be numbers or texts, and chosen items are compared by id because
 * their names may differ.
 */
function isSame(one: any, other: any): boolean {
  if (isNil(one) || isNil(other)) return isNil(one) && isNil(other);
  if (one.id !== undefined && one.id === other.id) return true;
  return isEqual(one, other) || (one !== '' && Number(one) === Number(other));
}
