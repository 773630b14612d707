import { markSandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { pick } from 'es-toolkit';
import { statusCodes, unassigned } from '../../src/codes/codes';
import type { EmployeePayAdjustment } from '../../src/pay-adjustments/pay-adjustments';
import type { AdjustmentToReview, TaskOperations } from '../../src/tasks/tasks';
import type { TimeBook } from '../book';
import {
  decline,
  type RequestContext,
  refuse,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { noteChange } from '../pay-adjustments/history';
import { adjustmentsOf, amountOf, mustBeWithinDailyLimit, typesFor } from '../pay-adjustments/own';
import { canSeePay, personFor } from '../people/administrators';
import { unitOf } from '../people/labor-levels';
import { mustHave } from '../people/rights';
import { closedDayText, isShut, timeUserOf } from '../settings';
import { approvedAdjustmentIds } from '../time-cards/approvals';
import { textHashOf } from '../time-cards/cards';
import { dayIn } from '../wall-clock';
import { mustBeOwnCompany, refuseAsDecided } from './answers';

const noAmount = { en: 'Enter an amount above 0.', es: 'Ingrese más de 0.' };
export const adjustmentHashOf = (
  person: Person,
  adjustment: EmployeePayAdjustment,
  book: TimeBook,
): string =>
  textHashOf(
    JSON.stringify([
      adjustment,
      approvedAdjustmentIds(person, book).has(adjustment.PayAdjustmentDataID),
    ]),
  );

type Handlers = TimeHandlers<{
  [Name in keyof TaskOperations as Name extends `ADMIN.TIMETRACK.PAYADJUSTMENT.${string}`
    ? Name
    : never]: TaskOperations[Name];
}>;

function adjustmentFor(who: RequestContext, userId: number, id: number) {
  const { book } = who;
  const person = personFor(who, userId);
  const adjustment =
    adjustmentsOf(person, book).find((one) => one.PayAdjustmentDataID === id) ?? refuseAsDecided();
  const types = typesFor({ ...who, person });
  const type = types.find(({ PayAdjustmentID }) => PayAdjustmentID === adjustment.PayAdjustmentID)!;
  return { person, adjustment, type, stamp: adjustmentHashOf(person, adjustment, book) };
}

export const adjustmentTaskHandlers: Handlers = {
  'ADMIN.TIMETRACK.PAYADJUSTMENT.GET_PAY_ADJUSTMENT_DATA': (
    { userId, payAdjustmentDataID, customerId },
    who,
  ): AdjustmentToReview => {
    mustBeOwnCompany(who, customerId);
    const { book } = who;
    const { person, adjustment, type, stamp } = adjustmentFor(who, userId, payAdjustmentDataID);
    if (approvedAdjustmentIds(person, book).has(payAdjustmentDataID)) refuseAsDecided();
    const figure = (value: number | null) => (canSeePay(who) ? value : null);
    const unit = unitOf(adjustment);
    const answer = {
      ...successEnvelope,
      ...book.nameOf(person),
      ...pick(adjustment, ['PayAdjustmentDataID', 'PayAdjustmentID', 'PayAdjustmentDate', 'Notes']),
      PayAdjustmentName: type.PayAdjustmentName,
      Unit: type.UseFormula ? adjustment.Unit : figure(adjustment.Unit!),
      PayPerUnit: figure((type.UseEmpPayRate ? type.EmpPayRate : type.PayPerUnit)!),
      Amount: figure(adjustment.Amount!),
      UnitLabel: type.UnitLabel,
      UseFormula: type.UseFormula,
      UseEmpPayRate: type.UseEmpPayRate,
      OperatorType: type.OperatorType,
      LLDisplayName: book.laborLevels.pathTo(unit).at(-1)?.DetailName ?? '',
      SelectedOrgID: unit || unassigned,
      SelectedJCID: adjustment.JCDetailID,
      SelectedLDID: adjustment.LDDetailID,
      HashCode: stamp,
    };
    return markSandboxOnly(answer, 'PayAdjustmentDataID', 'HashCode');
  },
  'ADMIN.TIMETRACK.PAYADJUSTMENT.SAVE_PAY_ADJUSTMENT_DATA': (
    { userId, payAdjustmentDataID, HashCode: _, ...change },
    who,
  ) => {
    mustHave(who, 'PAY_ADJUSTMENTS', 'edit');
    const { book } = who;
    const { person, adjustment, type } = adjustmentFor(who, userId, payAdjustmentDataID);
    if (isShut(dayIn(adjustment.PayAdjustmentDate!), timeUserOf(person, book), true))
      decline(who, closedDayText);
    if (change.Unit !== undefined) {
      // Without a formula, the units are the amount, so these users may not see them.
      if (!type.UseFormula && !canSeePay(who)) refuse(statusCodes.ACCESS_DENIED);
      if (!(Number(change.Unit) > 0)) decline(who, noAmount);
      mustBeWithinDailyLimit(who, person, { ...adjustment, Unit: Number(change.Unit) }, adjustment);
    }
    const before = { ...adjustment };
    const changed = { ...adjustment, ...change };
    Object.assign(
      adjustment,
      changed,
      change.Unit !== undefined && {
        Unit: Number(change.Unit),
        Amount: amountOf({ ...changed, Unit: Number(change.Unit) }, type),
      },
    );
    noteChange(who, person, before, adjustment);
    return successEnvelope;
  },
};
