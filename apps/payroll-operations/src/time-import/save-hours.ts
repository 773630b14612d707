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

/** The service's messages, by employee. */
type Said = ReadonlyMap<ImportPreviewCheck, readonly RowFault[]>;

/**
 * Saves imported hours on the check that pay entry shows for each employee, in its existing lines.
 * So the hours can be sent again, or replaced by another file. Salaried employees without a check
 * also get their salary, but not in an extra payroll such as one for bonuses, as it would be paid
 * twice. `noted` has messages about hours that were saved, `refused` about hours that weren't.
 */
export async function saveHours(
  key: PayrollKey,
  hours: readonly ImportPreviewCheck[],
): Promise<{ refused: Said; noted: Said }> {
  const pkOf = ({ worker }: ImportPreviewCheck) => worker!.id;
  const salaried = hours.filter(isSalaried).map(pkOf);
  const payPeriod = await payrollService.payPeriod(key);
  if (hasBeenSubmitted(payPeriod)) throw objection('qel.core.edit.theirsToo');
  if (salaried.length > 0 && payPeriod.frequencyType) {
    const checks = await payrollService.checks(key, { pks: salaried });
    const unpaid = checks.filter(isUnpaid).map(({ pk }) => pk);
    if (unpaid.length > 0)
      await payrollService.payStandard(key, {
        workerPKs: unpaid,
        isForUnpaid: true,
        isBrief: true,
      });
  }
  const payees = keyBy(await payrollService.checks(key, { pks: hours.map(pkOf) }), ({ pk }) => pk);
  // These employees have a check, such as an advance, but no regular one. A new check wouldn't
  // contain a salary, so salaried employees are left out.
  const withoutRegular = hours
    .filter((one) => !isSalaried(one) && !payees[pkOf(one)]?.checks?.some(isRegular))
    .map(pkOf);
  const wished = { newFirstRegularCheckWorkerIds: withoutRegular, displayId: key.clientId };
  const added = keyBy(
    withoutRegular.length > 0 ? await payrollService.addChecks(key, wished) : [],
    ({ pk }) => pk,
  );

  const refused = new Map<ImportPreviewCheck, readonly RowFault[]>();
  const noted = new Map<ImportPreviewCheck, readonly RowFault[]>();
  /**
   * The first item changes the check that gets the hours. The others clear hours on further checks.
   */
  const sent = new Map<ImportPreviewCheck, [CheckChanges, ...CheckChanges[]]>();
  for (const one of hours) {
    const { checks = [] } = added[pkOf(one)] ?? payees[pkOf(one)] ?? {};
    const check = checkForHours(checks);
    if (!check) refused.set(one, [{ text: 'timeImport.fault.noCheck' }]);
    else if (isPaidOtherwise(one, check))
      refused.set(one, [{ text: 'timeImport.fault.hiddenAmount' }]);
    else sent.set(one, [changesOf(one, check), ...clearedBeside(one, check, checks)]);
  }
  if (sent.size === 0) return { refused, noted };
  const { payPeriodChecks, payEntry407Data, messages } = await saveChecks(key, {
    payees: Array.from(sent, ([one, checks]) => ({ pk: pkOf(one), checks })),
  });
  const keys = [...sent].flatMap(([one, checks]) =>
    checks.map(({ id }) => ({ id, pk: pkOf(one) })),
  );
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
  hasOnlyExtraPay ||
  !checks?.some(({ id, checkType }) => id.entityKey && checkType.value !== 'VOID');
const isRegular = ({ checkType }: CheckRecord) => checkType.value === 'REGULAR';
export const takesHours = (check: CheckRecord) =>
  isRegular(check) && !check.locallyPrintedIndicator;
/**
 * Returns the check that gets the hours. A check that already has hours is preferred, as the other
 * one may be for a bonus.
 */
function checkForHours(checks: readonly CheckRecord[]): CheckRecord | undefined {
  const open = checks.filter(takesHours);
  return (
    open.find(({ payComponents }) => payComponents.some(({ hours }) => !isNil(hours))) ?? open[0]
  );
}

/**
 * True if an amount was entered instead of hours, and the user may not see it. The amount would
 * stay, and the hours wouldn't be paid.
 */
function isPaidOtherwise(hours: ImportPreviewCheck, { payComponents }: CheckRecord): boolean {
  if (isSalaried(hours)) return false;
  const paid = hours.payComponents.filter(
    (pay) => pay.measure !== 'AMOUNT' && isNonZero(readPay(pay).figure),
  );
  return paid.some(({ cltPcId }) => {
    const line = payComponents.find(({ clientPayCompId }) => clientPayCompId === String(cltPcId));
    return (
      line &&
      isHidden(line, 'overrideAmount') &&
      !isNil((withHiddenValues(line) as PayComponentRecord).overrideAmount)
    );
  });
}

function changesOf(
  hours: ImportPreviewCheck,
  { id, checkType, checkParameters, templateId, payComponents }: CheckRecord,
): CheckChanges {
  const memoOnly = isSalaried(hours);
  return {
    id,
    changes: id.entityKey === undefined ? { checkType, checkParameters, templateId } : {},
    payComponents: hours.payComponents.flatMap((pay) =>
      linesOf(pay, id.correlationId!, payComponents, memoOnly),
    ),
  };
}

/**
 * Removes hours of the same earning from the employee's other checks. Otherwise they would be paid
 * as well.
 */
function clearedBeside(
  hours: ImportPreviewCheck,
  check: CheckRecord,
  checks: readonly CheckRecord[],
): CheckChanges[] {
  const earnings = new Set(hours.payComponents.map(({ cltPcId }) => String(cltPcId)));
  return checks.flatMap((other) => {
    const lines = other.payComponents.filter(
      (line) => line.id !== null && !isNil(line.hours) && earnings.has(line.clientPayCompId),
    );
    if (other === check || !takesHours(other) || lines.length === 0) return [];
    return {
      id: other.id,
      changes: {},
      payComponents: lines.map(({ id, correlationId }) => ({
        id,
        correlationId,
        changes: { deleted: true },
      })),
    };
  });
}

/** The default values of a line. Any other value changes how the earning is paid. */
export const usualLineValues: Partial<PayComponentRecord> = {
  blocked: false,
  overrideAmount: null,
  overrideRate: null,
  overrideOvertimeFactor: null,
  additionalRate: null,
  additionalAmountOverride: null,
};

/**
 * Replaces all that a check has for an earning with the figure in the file. Further lines of the
 * earning are deleted, and values that were typed on the first are reset. An empty cell clears the
 * figure of an earlier file. Values that the user may not see stay, as the review can't show that
 * they would change.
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
    ...(known
      ? pickBy(usualLineValues, (_, name) => !isHidden(known, name))
      : { clientPayCompId, displaySeq: 0 }),
    [field]: figure?.toJSON() ?? null,
    ...(pay.measure === 'HOURS' && { memoOnly: isNoted }),
  };
  return [
    {
      id: known?.id ?? null,
      correlationId: known?.correlationId ?? `${checkId}-${clientPayCompId}`,
      changes,
    },
    // Lines without an id aren't saved yet, so there is nothing to delete.
    ...others.flatMap(({ id, correlationId }) =>
      id === null ? [] : { id, correlationId, changes: { deleted: true } },
    ),
  ];
}
