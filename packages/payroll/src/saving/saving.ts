import { isMissing, isRefusal } from '@vandrel/framework/errors';
import type { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { messageStatusOf, type ServerMessage } from '@vandrel/framework/messages';
import { isHidden } from '@vandrel/framework/rights';
import { isEqual, isNil, keyBy, omit } from 'es-toolkit';
import type {
  CheckChanges,
  CheckRecord,
  ClientPayComponent,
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
import { answerMessagesOf, asPayrollError, noAnswer, type PayrollKey, payrollService } from '../service/service';
import { submissionIn } from '../service/shapes';

// A service may only say that it is done, or not even that. What it has by then tells what has become of a change.

/** How a payroll stands after a change. */
export interface Standing {
  payPeriod: PayPeriod;
  /** By kind of payee, or of all. */
  totals: Readonly<Record<string, TotalsRecord>>;
}
async function standingOf(key: PayrollKey): Promise<Standing> {
  const all = { refreshTotals: true, payType: 'ALL', getWorkers: true, getVendors: true };
  const [payPeriod, totals] = await Promise.all([payrollService.payPeriod(key), payrollService.groupTotals(key, all)]);
  return { payPeriod, totals: { ALL: totals } };
}
/** As the answer to a change says, where it says all of it. */
const standingAfter = async (key: PayrollKey, { payPeriod, totals }: Partial<Standing> = {}): Promise<Standing> =>
  payPeriod && totals ? { payPeriod, totals } : standingOf(key);

/** Whether a payroll has been submitted, and what holds it up. Where the service has nothing to say, the payroll itself tells the former. */
export async function submissionOf(key: PayrollKey): Promise<SubmissionStanding> {
  const found = await payrollService.submission(key).catch((error) => {
    if (!isMissing(error)) throw error;
  });
  return found ?? submissionIn({ payPeriod: await payrollService.payPeriod(key) })!;
}

export async function changePayPeriod(key: PayrollKey, wanted: PayPeriodChange): Promise<PayPeriod> {
  const answer = await payrollService.changePayPeriod(key, wanted);
  if (answer?.primaryId) return answer;
  const payPeriod = await payrollService.payPeriod(key);
  const days = ['startDate', 'endDate', 'checkDate'] as const;
  if (days.some((day) => payPeriod[day]?.day !== wanted[day])) throw asPayrollError(noAnswer());
  return payPeriod;
}

/** A further earning of the company, known by its name. `entry` is kept for the next try. */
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

/** With their checks. They are in this payroll only. */
export async function addPayees(key: PayrollKey, pks: readonly string[]): Promise<PayeeRecord[]> {
  const added = await payrollService.addPayees(key, { pks });
  if (added.some(({ pk }) => pks.includes(pk))) return added;
  const all = await payrollService.payees(key);
  const found = all.filter(({ pk }) => pks.includes(pk));
  if (found.length === 0) throw asPayrollError(noAnswer());
  return found;
}

/** Those whose checks have been made or changed. Where nobody says, it may be anybody. */
export interface PaidPayees extends Standing {
  payees: PayeeRecord[];
}
export async function awaitPaidPayees(key: PayrollKey, paying: Promise<PaidPayeesAnswer | undefined>): Promise<PaidPayees> {
  const found = await paying;
  return { payees: found?.payees ?? (await payrollService.payees(key)), ...(await standingAfter(key, found)) };
}

export async function deleteCheck(key: PayrollKey, pk: string, checkId: string): Promise<Standing> {
  const standing = await payrollService.deleteCheck(key, { pk, checkId });
  if (standing?.payPeriod) return standingAfter(key, standing);
  const checks = checksOf(await payrollService.checks(key, { pks: [pk] }));
  if (checks.some(({ id }) => id.entityKey === checkId)) throw asPayrollError(noAnswer());
  return standingOf(key);
}

export interface SavedChecks extends Standing, Pick<SaveChecksAnswer, 'payPeriodChecks' | 'payEntry407Data'> {
  messages: ServerMessage[];
}
export async function saveChecks(key: PayrollKey, request: SaveChecksRequest): Promise<SavedChecks> {
  const { payPeriodChecks, payPeriod, totals, ...said } = await payrollService
    .saveChecks(key, request)
    .catch((failure) => arrived(key, request, failure));
  const messages = answerMessagesOf(said);
  const isRefused = messages.some((message) => messageStatusOf(message) === 'ERROR');
  const checks = payPeriodChecks ? await asSent(key, request, payPeriodChecks) : await storedOf(key, request, !isRefused);
  if (checks.length === 0 && messages.length === 0) throw asPayrollError(noAnswer());
  return { ...said, ...(await standingAfter(key, { payPeriod, totals })), messages, payPeriodChecks: checks };
}

const checksOf = (payees: readonly PayeeRecord[]) => payees.flatMap(({ checks }) => checks ?? []);

/** What has become of the checks that were sent. Once it is stored, its service may know one by its key alone: the last ones are new. */
function storedAs(sent: readonly CheckChanges[], stored: readonly CheckRecord[]): (readonly [CheckChanges, CheckRecord])[] {
  const recordOf = ({ id: { entityKey, correlationId } }: CheckChanges) =>
    stored.find(({ id }) => id.correlationId === correlationId || (entityKey && id.entityKey === entityKey));
  const found = new Map(sent.map((one) => [one, recordOf(one)]));
  const known = [...found.values()];
  const unnamed = stored.filter((record) => record.id.correlationId === record.id.entityKey && !known.includes(record));
  const added = sent.filter((one) => !one.id.entityKey && !found.get(one));
  for (const [at, one] of added.entries()) found.set(one, unnamed.at(at - added.length));
  return [...found].flatMap(([one, record]) => (record ? [[one, record] as const] : []));
}
const named = (record: CheckRecord, { id }: CheckChanges): CheckRecord => ({
  ...record,
  id: { ...record.id, correlationId: id.correlationId },
});

/** The page looks for them under the names that it has given them. */
async function asSent(key: PayrollKey, { payees }: SaveChecksRequest, saved: CheckRecord[]): Promise<CheckRecord[]> {
  if (saved.every(({ id }) => id.correlationId !== id.entityKey)) return saved;
  const keys = new Map(saved.map((record) => [record.id.entityKey, record]));
  const stored = keyBy(await payrollService.checks(key, { pks: payees.map(({ pk }) => pk) }), ({ pk }) => pk);
  return payees.flatMap(({ pk, checks }) => {
    const own = (stored[pk]?.checks ?? []).flatMap(({ id }) => keys.get(id.entityKey) ?? []);
    return storedAs(checks, own).map(([sent, record]) => named(record, sent));
  });
}

type SaveAnswer = ReturnType<typeof payrollService.saveChecks>;
/** Where only the answer was lost, the service has all of them. What it has in part may be on its way. */
async function arrived(key: PayrollKey, request: SaveChecksRequest, failure: unknown): SaveAnswer {
  if (isRefusal(failure)) throw failure;
  const payPeriodChecks = await storedOf(key, request, false).catch(() => []);
  if (payPeriodChecks.length < request.payees.flatMap(({ checks }) => checks).length) throw failure;
  return { payPeriodChecks };
}

/** Of the checks that were sent those that the service has as they were sent. `isSaid`: it has answered, and not that they failed. */
async function storedOf(key: PayrollKey, { payees }: SaveChecksRequest, isSaid: boolean): Promise<CheckRecord[]> {
  const stored = keyBy(await payrollService.checks(key, { pks: payees.map(({ pk }) => pk) }), ({ pk }) => pk);
  const found = payees.flatMap(({ pk, checks }) =>
    storedAs(checks, stored[pk]?.checks ?? []).map(async ([sent, record]) => {
      const { correlationId = '' } = record.id;
      const checkWithholdings =
        sent.withholdings && (await payrollService.withholdings(key, { pk, correlationId }, record.checkType.value === 'PRE_CALCD'));
      const check = { ...record, checkWithholdings };
      return isStored(check, sent, isSaid) ? [named(check, sent)] : [];
    }),
  );
  return (await Promise.all(found)).flat();
}

function isStored(check: CheckRecord, { changes, payComponents, withholdings = [] }: CheckChanges, isSaid: boolean): boolean {
  const taxes = Object.values(check.checkWithholdings ?? {}).flat();
  const lineOf = ({ id, correlationId }: PartChanges<object>) =>
    check.payComponents.find((line) => (id !== null && line.id === id) || line.correlationId === correlationId);
  return (
    check.id.entityKey !== undefined &&
    holds(check, changes, isSaid) &&
    payComponents.every((sent) => (sent.changes.deleted ? !lineOf(sent) : holds(lineOf(sent), sent.changes, isSaid))) &&
    withholdings.every((sent) =>
      holds(
        taxes.find(({ id }) => id === sent.id),
        sent.changes,
        isSaid,
      ),
    )
  );
}

/** Whether what the user may not see has changed can’t be told here: there only the service’s word counts. */
const holds = (record: object | undefined, changes: object, isSaid: boolean): boolean =>
  record !== undefined &&
  // What a shift adds the service works out for itself.
  Object.entries<any>(omit(changes, ['shiftDifferential' as never])).every(([name, value]) => {
    const now = (record as any)[name];
    if (name === 'depositInstructions')
      return value.every((one: object, at: number) => holds(now?.[at], omit(one, ['name' as never]), isSaid));
    return isHidden(record, name) ? isSaid : isSame(now, value);
  });

/** Figures may be numbers or texts, and what is chosen may have a longer name. */
function isSame(one: any, other: any): boolean {
  if (isNil(one) || isNil(other)) return isNil(one) && isNil(other);
  if (one.id !== undefined && one.id === other.id) return true;
  return isEqual(one, other) || (one !== '' && Number(one) === Number(other));
}
