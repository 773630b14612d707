import { objection } from '@vandrel/framework/errors';
import { isHidden, withHiddenValues } from '@vandrel/framework/rights';
import type { RowFault } from '@vandrel/framework/row-import';
import { concerns, withChecks } from '@vandrel/payroll/check-messages';
import { isNonZero } from '@vandrel/payroll/figures';
import type {
  CheckChanges,
  CheckRecord,
  ImportPreviewCheck,
  ImportPreviewPayComponent,
  PartChanges,
  PayComponentRecord,
  PayeeRecord,
} from '@vandrel/payroll/records';
import { saveChecks } from '@vandrel/payroll/saving';
import { hasBeenSubmitted, type PayrollKey, payrollService } from '@vandrel/payroll/service';
import { isNil, keyBy, pickBy } from 'es-toolkit';
import { fieldByMeasure, isSalaried, readPay } from './hours';

/** What the service says of some people's hours. */
type Said = ReadonlyMap<ImportPreviewCheck, readonly RowFault[]>;

/**
 * Puts the hours on the check that pay entry shows of each person, in the lines that it has or would have: so they can be sent
 * again, and corrected by another file. Whoever is on a salary and has no check yet gets that, too; not outside the schedule, as with
 * bonuses: there it would be paid a second time. `noted`: of hours that are saved all the same.
 */
export async function saveHours(key: PayrollKey, hours: readonly ImportPreviewCheck[]): Promise<{ refused: Said; noted: Said }> {
  const pkOf = ({ worker }: ImportPreviewCheck) => worker!.id;
  const salaried = hours.filter(isSalaried).map(pkOf);
  const payPeriod = await payrollService.payPeriod(key);
  if (hasBeenSubmitted(payPeriod)) throw objection('qel.core.edit.theirsToo');
  if (salaried.length > 0 && payPeriod.frequencyType) {
    const unpaid = (await payrollService.checks(key, { pks: salaried })).filter(isUnpaid).map(({ pk }) => pk);
    if (unpaid.length > 0) await payrollService.payStandard(key, { workerPKs: unpaid, isForUnpaid: true, isBrief: true });
  }
  const payees = keyBy(await payrollService.checks(key, { pks: hours.map(pkOf) }), ({ pk }) => pk);
  // Such as somebody who has had an advance by hand. A salary would be missing on that check.
  const withoutRegular = hours.filter((one) => !isSalaried(one) && !payees[pkOf(one)]?.checks?.some(isRegular)).map(pkOf);
  const wished = { newFirstRegularCheckWorkerIds: withoutRegular, displayId: key.clientId };
  const added = keyBy(withoutRegular.length > 0 ? await payrollService.addChecks(key, wished) : [], ({ pk }) => pk);

  const refused = new Map<ImportPreviewCheck, readonly RowFault[]>();
  const noted = new Map<ImportPreviewCheck, readonly RowFault[]>();
  /** That of the check which gets the hours comes first. */
  const sent = new Map<ImportPreviewCheck, [CheckChanges, ...CheckChanges[]]>();
  for (const one of hours) {
    const { checks = [] } = added[pkOf(one)] ?? payees[pkOf(one)] ?? {};
    const check = checkForHours(checks);
    if (!check) refused.set(one, [{ text: 'timeImport.fault.noCheck' }]);
    else if (isPaidOtherwise(one, check)) refused.set(one, [{ text: 'timeImport.fault.hiddenAmount' }]);
    else sent.set(one, [changesOf(one, check), ...clearedBeside(one, check, checks)]);
  }
  if (sent.size === 0) return { refused, noted };
  const { payPeriodChecks, payEntry407Data, messages } = await saveChecks(key, {
    payees: Array.from(sent, ([one, checks]) => ({ pk: pkOf(one), checks })),
  });
  const keys = [...sent].flatMap(([one, checks]) => checks.map(({ id }) => ({ id, pk: pkOf(one) })));
  const said = withChecks(messages, payEntry407Data?.workerPks, keys);
  const saved = new Set(payPeriodChecks.map(({ id }) => id.correlationId));
  for (const [one, checks] of sent) {
    const [{ id }] = checks;
    const own = said
      .filter((message) => checks.some((check) => concerns(message, check.id)))
      .map(({ messageText }) => ({ text: messageText }));
    if (saved.has(id.correlationId)) noted.set(one, own);
    else refused.set(one, own.length > 0 ? own : [{ text: 'timeImport.fault.notSaved' }]);
  }
  return { refused, noted };
}

const isUnpaid = ({ checks = [], hasOnlyExtraPay }: PayeeRecord) =>
  hasOnlyExtraPay || !checks?.some(({ id, checkType }) => id.entityKey && checkType.value !== 'VOID');
const isRegular = ({ checkType }: CheckRecord) => checkType.value === 'REGULAR';
export const takesHours = (check: CheckRecord) => isRegular(check) && !check.locallyPrintedIndicator;
/** The check for somebody's hours: the one that has some already, where a bonus stands on another one. */
function checkForHours(checks: readonly CheckRecord[]): CheckRecord | undefined {
  const open = checks.filter(takesHours);
  return open.find(({ payComponents }) => payComponents.some(({ hours }) => !isNil(hours))) ?? open[0];
}

/** Somebody has typed an amount in place of the hours, which the user may not see: it would stay, and the hours wouldn’t be paid. */
function isPaidOtherwise(hours: ImportPreviewCheck, { payComponents }: CheckRecord): boolean {
  if (isSalaried(hours)) return false;
  const paid = hours.payComponents.filter((pay) => pay.measure !== 'AMOUNT' && isNonZero(readPay(pay).figure));
  return paid.some(({ cltPcId }) => {
    const line = payComponents.find(({ clientPayCompId }) => clientPayCompId === String(cltPcId));
    return line && isHidden(line, 'overrideAmount') && !isNil((withHiddenValues(line) as PayComponentRecord).overrideAmount);
  });
}

function changesOf(hours: ImportPreviewCheck, { id, checkType, checkParameters, templateId, payComponents }: CheckRecord): CheckChanges {
  const memoOnly = isSalaried(hours);
  return {
    id,
    changes: id.entityKey === undefined ? { checkType, checkParameters, templateId } : {},
    payComponents: hours.payComponents.flatMap((pay) => linesOf(pay, id.correlationId!, payComponents, memoOnly)),
  };
}

/** Hours of the same earning that stand on a further check would be paid beside those of the file. */
function clearedBeside(hours: ImportPreviewCheck, check: CheckRecord, checks: readonly CheckRecord[]): CheckChanges[] {
  const earnings = new Set(hours.payComponents.map(({ cltPcId }) => String(cltPcId)));
  return checks.flatMap((other) => {
    const lines = other.payComponents.filter((line) => line.id !== null && !isNil(line.hours) && earnings.has(line.clientPayCompId));
    if (other === check || !takesHours(other) || lines.length === 0) return [];
    return {
      id: other.id,
      changes: {},
      payComponents: lines.map(({ id, correlationId }) => ({ id, correlationId, changes: { deleted: true } })),
    };
  });
}

/** What makes a line pay something else than its earning, the usual way. */
export const usualLineValues: Partial<PayComponentRecord> = {
  blocked: false,
  overrideAmount: null,
  overrideRate: null,
  overrideOvertimeFactor: null,
  additionalRate: null,
  additionalAmountOverride: null,
};

/**
 * What the file has for an earning stands for all of it: further lines of that earning go, and so does what somebody has typed on the
 * first. An empty cell clears what an earlier file has left there. What the user may not see stays: the review can’t tell them what would
 * change.
 */
function linesOf(
  pay: ImportPreviewPayComponent,
  checkId: string,
  lines: readonly PayComponentRecord[],
  isNoted: boolean,
): PartChanges<PayComponentRecord>[] {
  const clientPayCompId = String(pay.cltPcId);
  const [known, ...others] = lines.filter((line) => line.clientPayCompId === clientPayCompId);
  const { figure } = readPay(pay);
  const field = fieldByMeasure[pay.measure];
  if (!figure && (!known || isHidden(known, field))) return [];
  const changes = {
    ...(known ? pickBy(usualLineValues, (_, name) => !isHidden(known, name)) : { clientPayCompId, displaySeq: 0 }),
    [field]: figure?.toJSON() ?? null,
    ...(pay.measure === 'HOURS' && { memoOnly: isNoted }),
  };
  return [
    { id: known?.id ?? null, correlationId: known?.correlationId ?? `${checkId}-${clientPayCompId}`, changes },
    // Those without an id are only offered: the service doesn't have them.
    ...others.flatMap(({ id, correlationId }) => (id === null ? [] : { id, correlationId, changes: { deleted: true } })),
  ];
}
