import type { Person } from '@vandrel/sandbox/world';
import type { EmployeePayAdjustment } from '../../src/pay-adjustments/pay-adjustments';
import type {
  AdjustmentAuditEntry,
  AdjustmentLaborLevel,
  AdjustmentSnapshot,
} from '../../src/pay-adjustments/person-adjustments';
import type { WallClock } from '../../src/records/records';
import type { TimeBook } from '../book';
import type { RequestContext } from '../handlers';
import { canSeePay, nameOfUser } from '../people/administrators';
import { workDetailsOfBooking } from '../people/labor-levels';
import { storedPerBook } from '../stored-per-book';
import { levelsOf } from '../time-cards/records';
import { dayIn } from '../wall-clock';
import { adjustmentTypesFor, rateFor } from './own';

interface Change {
  id: number;
  adjustmentId: number;
  at: WallClock;
  by: string;
  versionBefore: EmployeePayAdjustment | null;
  versionAfter: EmployeePayAdjustment;
}
const changesOf = storedPerBook((): Change[] => []);

export function recordAdjustmentChange(
  context: RequestContext,
  person: Person,
  versionBefore: EmployeePayAdjustment | null,
  versionAfter: EmployeePayAdjustment,
): void {
  const { book, user } = context;
  changesOf(book, person.weid).push({
    id: book.newId(),
    adjustmentId: versionAfter.PayAdjustmentDataID,
    at: `${book.wallClock(book.now)}Z`,
    by: nameOfUser(user),
    versionBefore: versionBefore && { ...versionBefore },
    versionAfter: { ...versionAfter },
  });
}

/**
 * Returns the history, latest change first. When employees add an adjustment themselves, nothing is
 * recorded. That entry is made from the first version of the adjustment.
 */
export function historyOf(
  person: Person,
  currentVersion: EmployeePayAdjustment,
  context: RequestContext,
): AdjustmentAuditEntry[] {
  const changes = changesOf(context.book, person.weid).filter(
    ({ adjustmentId }) => adjustmentId === currentVersion.PayAdjustmentDataID,
  );
  const firstVersion = changes[0] ? changes[0].versionBefore : currentVersion;
  if (firstVersion)
    changes.unshift({
      id: currentVersion.PayAdjustmentDataID,
      adjustmentId: currentVersion.PayAdjustmentDataID,
      at: `${dayIn(firstVersion.PayAdjustmentDate!)}T17:00:00Z`,
      by: `${person.firstName} ${person.lastName}`,
      versionBefore: null,
      versionAfter: firstVersion,
    });
  const snapshot = (adjustment: EmployeePayAdjustment | null) =>
    snapshotOf(person, adjustment, context);
  return changes.reverse().map(({ id, at, by, versionBefore, versionAfter }) => ({
    AuditTrailID: id,
    ActionDate: at,
    ActionByName: by,
    AuditData: {
      DataBeforeAction: snapshot(versionBefore),
      DataAfterAction: snapshot(versionAfter),
    },
  }));
}

/** Returns the organization's levels in their order, then job costing and labor distribution. */
export const laborLevelsOf = (
  adjustment: EmployeePayAdjustment,
  book: TimeBook,
): AdjustmentLaborLevel[] =>
  levelsOf(workDetailsOfBooking(adjustment), book)!.map(
    ({ LLDetailID, OrdinalPosition = 0, IsUnassigned, DetailName = '' }) => ({
      LLDetailID,
      OrdinalPosition,
      IsUnassigned,
      DetailName,
      LLID: OrdinalPosition,
      DetailCode: IsUnassigned ? '' : `U${LLDetailID}`,
    }),
  );

function snapshotOf(
  person: Person,
  adjustment: EmployeePayAdjustment | null,
  context: RequestContext,
): AdjustmentSnapshot {
  if (!adjustment)
    return { PayAdjustment: null, Unit: null, PayPerUnit: null, Amount: null, LaborLevels: [] };
  const { UseFormula, PayAdjustmentName, UnitLabel, ...type } = adjustmentTypesFor({
    ...context,
    person,
  }).find((one) => one.PayAdjustmentID === adjustment.PayAdjustmentID)!;
  const payOrNull = (value: number | null) => (canSeePay(context) ? value : null);
  return {
    PayAdjustment: { UseFormula, PayAdjustmentName, UnitLabel },
    Unit: UseFormula ? adjustment.Unit : payOrNull(adjustment.Unit!),
    PayPerUnit: UseFormula ? payOrNull(rateFor(adjustment, type)) : null,
    Amount: payOrNull(adjustment.Amount!),
    LaborLevels: laborLevelsOf(adjustment, context.book),
    PayAdjustmentDate: adjustment.PayAdjustmentDate,
    Notes: adjustment.Notes,
  };
}
