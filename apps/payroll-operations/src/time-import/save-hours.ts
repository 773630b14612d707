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

/** The service's messages about the hours of each employee. */
type MessagesByHours = ReadonlyMap<ImportPreviewCheck, readonly RowFault[]>;

const pkOf = ({ worker }: ImportPreviewCheck) => worker!.id;

/**
 * Saves imported hours on the check that pay entry shows for each employee, in its existing lines.
 * So the hours can be sent again, or replaced by another file. Salaried employees without a check
 * also get their salary, but not in an extra payroll such as one for bonuses, as it would be paid
 * twice. `noted` has messages about hours that were saved, `refused` about hours that weren't.
 */
export async function saveHours(
  key: PayrollKey,
  hours: readonly ImportPreviewCheck[],
): Promise<{ refused: MessagesByHours; noted: MessagesByHours }> {
  const payPeriod = await payrollService.payPeriod(key);
  if (hasBeenSubmitted(payPeriod)) throw objection('qel.core.edit.theirsToo');
  // Extra payrolls have no frequency.
  if (payPeriod.frequencyType) await payMissingSalaries(key, hours);
  const payees = await loadPayeesWithRegularCheck(key, hours);

  const refused = new Map<ImportPreviewCheck, readonly RowFault[]>();
  const noted = new Map<ImportPreviewCheck, readonly RowFault[]>();
  /**
   * The first item changes the check that gets the hours. The others clear hours on further checks.
   */
  const changesByHours = new Map<ImportPreviewCheck, [CheckChanges, ...CheckChanges[]]>();
  for (const ownHours of hours) {
    const { checks = [] } = payees[pkOf(ownHours)] ?? {};
    const check = checkForHours(checks);
    if (!check) refused.set(ownHours, [{ text: 'timeImport.fault.noCheck' }]);
    else if (isPaidOtherwise(ownHours, check))
      refused.set(ownHours, [{ text: 'timeImport.fault.hiddenAmount' }]);
    else
      changesByHours.set(ownHours, [
        changesOf(ownHours, check),
        ...clearedOnOtherChecks(ownHours, check, checks),
      ]);
  }
  if (changesByHours.size === 0) return { refused, noted };
  const { payPeriodChecks, payEntry407Data, messages } = await saveChecks(key, {
    payees: Array.from(changesByHours, ([ownHours, checks]) => ({ pk: pkOf(ownHours), checks })),
  });
  const checkKeys = [...changesByHours].flatMap(([ownHours, checks]) =>
    checks.map(({ id }) => ({ id, pk: pkOf(ownHours) })),
  );
  const messagesWithChecks = withChecks(messages, payEntry407Data?.workerPks, checkKeys);
  const savedIds = new Set(payPeriodChecks.map(({ id }) => id.correlationId));
  for (const [ownHours, checks] of changesByHours) {
    const [checkWithHours] = checks;
    const ownMessages = messagesWithChecks
      .filter((message) => checks.some((check) => concerns(message, check.id)))
      .map(({ messageText }) => ({ text: messageText }));
    if (savedIds.has(checkWithHours.id.correlationId)) noted.set(ownHours, ownMessages);
    else if (ownMessages.length > 0) refused.set(ownHours, ownMessages);
    else refused.set(ownHours, [{ text: 'timeImport.fault.notSaved' }]);
  }
  return { refused, noted };
}

/** Adds a check with the salary for salaried employees who have no check yet. */
async function payMissingSalaries(key: PayrollKey, hours: readonly ImportPreviewCheck[]) {
  const salaried = hours.filter(isSalaried);
  if (salaried.length === 0) return;
  const payees = await payrollService.checks(key, { pks: salaried.map(pkOf) });
  const unpaid = payees.filter(isUnpaid);
  if (unpaid.length === 0) return;
  const workerPKs = unpaid.map(({ pk }) => pk);
  await payrollService.payStandard(key, { workerPKs, isForUnpaid: true, isBrief: true });
}

/**
 * Loads the employees' checks. Employees who only have another kind of check, such as an advance,
 * also get a regular one. It wouldn't contain a salary, so salaried employees don't get it.
 */
async function loadPayeesWithRegularCheck(
  key: PayrollKey,
  hours: readonly ImportPreviewCheck[],
): Promise<Partial<Record<string, PayeeRecord>>> {
  const payees = keyBy(await payrollService.checks(key, { pks: hours.map(pkOf) }), ({ pk }) => pk);
  const withoutRegular = hours.filter(
    (ownHours) => !isSalaried(ownHours) && !payees[pkOf(ownHours)]?.checks?.some(isRegular),
  );
  if (withoutRegular.length === 0) return payees;
  const changed = await payrollService.addChecks(key, {
    newFirstRegularCheckWorkerIds: withoutRegular.map(pkOf),
    displayId: key.clientId,
  });
  return { ...payees, ...keyBy(changed, ({ pk }) => pk) };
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
  return {
    id,
    changes: id.entityKey === undefined ? { checkType, checkParameters, templateId } : {},
    payComponents: hours.payComponents.flatMap((pay) =>
      lineChangesOf(pay, {
        checkId: id.correlationId!,
        lines: payComponents,
        isSalaried: isSalaried(hours),
      }),
    ),
  };
}

/**
 * Removes hours of the same earning from the employee's other checks. Otherwise they would be paid
 * as well.
 */
function clearedOnOtherChecks(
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
function lineChangesOf(
  pay: ImportPreviewPayComponent,
  check: { checkId: string; lines: readonly PayComponentRecord[]; isSalaried: boolean },
): PartChanges<PayComponentRecord>[] {
  const { checkId, lines } = check;
  const clientPayCompId = String(pay.cltPcId);
  const [known, ...others] = lines.filter((line) => line.clientPayCompId === clientPayCompId);
  const { figure } = readPay(pay);
  const field = fieldByMeasure[pay.measure];
  if (!figure && (!known || isHidden(known, field))) return [];
  const otherValues = known
    ? pickBy(usualLineValues, (_, name) => !isHidden(known, name))
    : { clientPayCompId, displaySeq: 0 };
  const changes = {
    ...otherValues,
    [field]: figure?.toJSON() ?? null,
    // The hours of salaried employees are only a note. They don't change the pay.
    ...(pay.measure === 'HOURS' && { memoOnly: check.isSalaried }),
  };
  const changedLine = {
    id: known?.id ?? null,
    correlationId: known?.correlationId ?? `${checkId}-${clientPayCompId}`,
    changes,
  };
  // Lines without an id aren't saved yet, so there is nothing to delete.
  const savedOthers = others.filter(({ id }) => id !== null);
  const deletedLines = savedOthers.map(({ id, correlationId }) => ({
    id,
    correlationId,
    changes: { deleted: true },
  }));
  return [changedLine, ...deletedLines];
}
