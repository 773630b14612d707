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
import { oncePerBook } from '../once-per-book';
import { canSeePay, nameOfUser } from '../people/administrators';
import { workDetailsOfBooking } from '../people/labor-levels';
import { levelsOf } from '../time-cards/records';
import { dayIn } from '../wall-clock';
import { rateFor, typesFor } from './own';

interface Change {
  id: number;
  adjustmentId: number;
  at: WallClock;
  by: string;
  before: EmployeePayAdjustment | null;
  after: EmployeePayAdjustment;
}
const changesOf = oncePerBook((): Change[] => []);

export function noteChange(
  who: RequestContext,
  person: Person,
  before: EmployeePayAdjustment | null,
  after: EmployeePayAdjustment,
): void {
  const { book, user } = who;
  changesOf(book, person.weid).push({
    id: book.newId(),
    adjustmentId: after.PayAdjustmentDataID,
    at: `${book.wallClock(book.now)}Z`,
    by: nameOfUser(user),
    before: before && { ...before },
    after: { ...after },
  });
}

/**
 * Returns the history, latest change first. When employees add an adjustment themselves, nothing is
 * recorded. That entry is made from the first version of the adjustment.
 */
export function historyOf(
  person: Person,
  now: EmployeePayAdjustment,
  who: RequestContext,
): AdjustmentAuditEntry[] {
  const changes = changesOf(who.book, person.weid).filter(
    ({ adjustmentId }) => adjustmentId === now.PayAdjustmentDataID,
  );
  const first = changes[0] ? changes[0].before : now;
  const entered: Change[] = first
    ? [
        {
          id: now.PayAdjustmentDataID,
          adjustmentId: now.PayAdjustmentDataID,
          at: `${dayIn(first.PayAdjustmentDate!)}T17:00:00Z`,
          by: `${person.firstName} ${person.lastName}`,
          before: null,
          after: first,
        },
      ]
    : [];
  const snapshot = (adjustment: EmployeePayAdjustment | null) =>
    snapshotOf(person, adjustment, who);
  return [...entered, ...changes].reverse().map(({ id, at, by, before, after }) => ({
    AuditTrailID: id,
    ActionDate: at,
    ActionByName: by,
    AuditData: { DataBeforeAction: snapshot(before), DataAfterAction: snapshot(after) },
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
  who: RequestContext,
): AdjustmentSnapshot {
  if (!adjustment)
    return { PayAdjustment: null, Unit: null, PayPerUnit: null, Amount: null, LaborLevels: [] };
  const { UseFormula, PayAdjustmentName, UnitLabel, ...type } = typesFor({ ...who, person }).find(
    (one) => one.PayAdjustmentID === adjustment.PayAdjustmentID,
  )!;
  const figure = (value: number | null) => (canSeePay(who) ? value : null);
  return {
    PayAdjustment: { UseFormula, PayAdjustmentName, UnitLabel },
    Unit: UseFormula ? adjustment.Unit : figure(adjustment.Unit!),
    PayPerUnit: UseFormula ? figure(rateFor(adjustment, type)) : null,
    Amount: figure(adjustment.Amount!),
    LaborLevels: laborLevelsOf(adjustment, who.book),
    PayAdjustmentDate: adjustment.PayAdjustmentDate,
    Notes: adjustment.Notes,
  };
}
