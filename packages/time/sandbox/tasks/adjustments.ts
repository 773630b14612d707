import { markSandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { pick } from 'es-toolkit';
import { serviceStatusCodes, unassigned } from '../../src/codes/codes';
import type { EmployeePayAdjustment } from '../../src/pay-adjustments/pay-adjustments';
import type { AdjustmentToReview, TaskOperations } from '../../src/tasks/tasks';
import type { TimeBook } from '../book';
import {
  type RequestContext,
  refuse,
  refuseBecause,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { recordAdjustmentChange } from '../pay-adjustments/history';
import {
  adjustmentsOf,
  adjustmentTypesFor,
  dollarAmountOf,
  mustBeWithinDailyLimit,
} from '../pay-adjustments/own';
import { canSeePay, visiblePerson } from '../people/administrators';
import { unitIdOf } from '../people/labor-levels';
import { mustHaveRight } from '../people/rights';
import { closedDayText, isClosed, timeUserOf } from '../settings';
import { approvedAdjustmentIds } from '../time-cards/approvals';
import { textHashOf } from '../time-cards/cards';
import { dayIn } from '../wall-clock';
import { mustBeOwnCompany, refuseAsDecided } from './answers';

const noAmount = { en: 'Enter an amount above 0.', es: 'Ingrese más de 0.' };
export function adjustmentHashOf(
  person: Person,
  adjustment: EmployeePayAdjustment,
  book: TimeBook,
): string {
  const isApproved = approvedAdjustmentIds(person, book).has(adjustment.PayAdjustmentDataID);
  return textHashOf(JSON.stringify([adjustment, isApproved]));
}

type Handlers = TimeHandlers<{
  [Name in keyof TaskOperations as Name extends `ADMIN.TIMETRACK.PAYADJUSTMENT.${string}`
    ? Name
    : never]: TaskOperations[Name];
}>;

function findAdjustment(context: RequestContext, userId: number, id: number) {
  const { book } = context;
  const person = visiblePerson(context, userId);
  const adjustment =
    adjustmentsOf(person, book).find((one) => one.PayAdjustmentDataID === id) ?? refuseAsDecided();
  const types = adjustmentTypesFor({ ...context, person });
  const type = types.find(({ PayAdjustmentID }) => PayAdjustmentID === adjustment.PayAdjustmentID)!;
  return { person, adjustment, type, hash: adjustmentHashOf(person, adjustment, book) };
}

export const adjustmentTaskHandlers: Handlers = {
  'ADMIN.TIMETRACK.PAYADJUSTMENT.GET_PAY_ADJUSTMENT_DATA': (
    { userId, payAdjustmentDataID, customerId },
    context,
  ): AdjustmentToReview => {
    mustBeOwnCompany(context, customerId);
    const { book } = context;
    const { person, adjustment, type, hash } = findAdjustment(context, userId, payAdjustmentDataID);
    if (approvedAdjustmentIds(person, book).has(payAdjustmentDataID)) refuseAsDecided();
    const payOrNull = (value: number | null) => (canSeePay(context) ? value : null);
    const unit = unitIdOf(adjustment);
    const answer = {
      ...successEnvelope,
      ...book.nameOf(person),
      ...pick(adjustment, ['PayAdjustmentDataID', 'PayAdjustmentID', 'PayAdjustmentDate', 'Notes']),
      PayAdjustmentName: type.PayAdjustmentName,
      Unit: type.UseFormula ? adjustment.Unit : payOrNull(adjustment.Unit!),
      PayPerUnit: payOrNull((type.UseEmpPayRate ? type.EmpPayRate : type.PayPerUnit)!),
      Amount: payOrNull(adjustment.Amount!),
      UnitLabel: type.UnitLabel,
      UseFormula: type.UseFormula,
      UseEmpPayRate: type.UseEmpPayRate,
      OperatorType: type.OperatorType,
      LLDisplayName: book.laborLevels.pathTo(unit).at(-1)?.DetailName ?? '',
      SelectedOrgID: unit || unassigned,
      SelectedJCID: adjustment.JCDetailID,
      SelectedLDID: adjustment.LDDetailID,
      HashCode: hash,
    };
    return markSandboxOnly(answer, 'PayAdjustmentDataID', 'HashCode');
  },
  'ADMIN.TIMETRACK.PAYADJUSTMENT.SAVE_PAY_ADJUSTMENT_DATA': (
    { userId, payAdjustmentDataID, HashCode: _, ...change },
    context,
  ) => {
    mustHaveRight(context, 'PAY_ADJUSTMENTS', 'edit');
    const { book } = context;
    const { person, adjustment, type } = findAdjustment(context, userId, payAdjustmentDataID);
    if (isClosed(dayIn(adjustment.PayAdjustmentDate!), timeUserOf(person, book)))
      refuseBecause(context, closedDayText);
    if (change.Unit !== undefined) {
      // Without a formula, the units are the amount, so these users may not see them.
      if (!type.UseFormula && !canSeePay(context)) refuse(serviceStatusCodes.ACCESS_DENIED);
      if (!(Number(change.Unit) > 0)) refuseBecause(context, noAmount);
      mustBeWithinDailyLimit(
        context,
        person,
        { ...adjustment, Unit: Number(change.Unit) },
        adjustment,
      );
    }
    const adjustmentBefore = { ...adjustment };
    Object.assign(adjustment, change);
    if (change.Unit !== undefined) {
      adjustment.Unit = Number(change.Unit);
      adjustment.Amount = dollarAmountOf({ ...adjustment, Unit: adjustment.Unit }, type);
    }
    recordAdjustmentChange(context, person, adjustmentBefore, adjustment);
    return successEnvelope;
  },
};
