import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { figureText, rateText } from '@vandrel/framework/money';
import { isNonZero } from '@vandrel/payroll/figures';
import type { PayComponentRecord, WorkerRecord } from '@vandrel/payroll/records';
import type { FigureNames } from '../../model/edited-record';
import type { PayComponent } from '../../model/pay-component';

/** Something that changes the worker's usual rate or amount. */
interface Modifier {
  label:
    | 'shift'
    | 'additionalRate'
    | 'overtimeFactor'
    | 'RATE_X_UNITS'
    | 'RATE_X_HOURS'
    | `additionalAmount.${NonNullable<PayComponentRecord['calcAdjTypeId']>}`;
  value?: string;
}

/** The description next to the name of a line. */
interface PayComponentDescription {
  payRateLabel:
    | 'rate'
    | 'newRate'
    | 'calcRate'
    | 'customRate'
    | 'amount'
    | 'newAmount'
    | 'calcAmount'
    | 'customAmount'
    | 'grossUpTo';
  /** The rate or amount, formatted as in its field. Missing if one was entered on the check. */
  payRate?: string;
  per?: 'hr' | 'unit';
  modifiers: readonly Modifier[];
}

type WorkerPay = Pick<WorkerRecord, 'defaultSplitPayRate'>;
const isOvertime = ({ reportCode }: PayComponent) => reportCode === '2';

const methodOf = ({ calcTypeId: label }: PayComponent): Modifier[] =>
  label === 'RATE_X_UNITS' || label === 'RATE_X_HOURS' ? [{ label }] : [];

function initRateAdditionDescription(
  line: PayComponent,
  worker?: WorkerPay,
): PayComponentDescription {
  const { shift, additionalRate, overrideOvertimeFactor, overtimeFactor } = line;
  const rate = line.rateInForce;
  if (line.overrideRate || !isNonZero(rate))
    return { payRateLabel: 'customRate', modifiers: methodOf(line) };
  const factor = overrideOvertimeFactor ?? (isOvertime(line) ? overtimeFactor : undefined);
  const modifiers: Modifier[] = [];
  if (shift) modifiers.push({ label: 'shift', value: shift });
  if (isNonZero(additionalRate))
    modifiers.push({ label: 'additionalRate', value: rateText(additionalRate) });
  if (factor) modifiers.push({ label: 'overtimeFactor', value: factor.toString() });
  const usualLabel = line.isNewPay(worker) ? 'newRate' : 'rate';
  return {
    payRateLabel: modifiers.length > 0 ? 'calcRate' : usualLabel,
    payRate: figureText(rate.round(4)),
    per: line.isPayRateTypeHours() ? 'hr' : 'unit',
    modifiers: [...modifiers, ...methodOf(line)],
  };
}

function initAmountAdditionDescription(
  line: PayComponent,
  worker?: WorkerPay,
): PayComponentDescription | undefined {
  const { overrideAmount, amount, additionalAmountOverride, additionalAmount, calcAdjTypeId } =
    line;
  const additional = additionalAmountOverride ?? additionalAmount;
  const isNew = line.isNewPay(worker);
  if (overrideAmount && isNew === undefined) return { payRateLabel: 'customAmount', modifiers: [] };
  if (!amount && !isNonZero(additional)) return undefined;
  const modifiers: Modifier[] = [];
  if (isNonZero(additional)) {
    const operation = calcAdjTypeId ?? 'ADD';
    const isAmount = operation === 'ADD' || operation === 'SUBTRACT';
    const value = isAmount ? rateText(additional) : additional.toString();
    modifiers.push({ label: `additionalAmount.${operation}`, value });
  }
  const usualLabel = isNew ? 'newAmount' : 'amount';
  return {
    payRateLabel: modifiers.length > 0 ? 'calcAmount' : usualLabel,
    payRate: amount ? figureText(amount) : undefined,
    modifiers: [...modifiers, ...methodOf(line)],
  };
}

/**
 * Returns the description of a line. Undefined if there is nothing to describe, as for empty lines
 * and hours that aren't paid.
 */
export function lineDescriptionOf(
  line: PayComponent,
  worker?: WorkerPay,
): PayComponentDescription | undefined {
  if (line.memoOnly) return undefined;
  if (line.grossUpToEarningIndicator) return { payRateLabel: 'grossUpTo', modifiers: [] };
  const isAmount = line.payRateTypeId === 'AMOUNT' || line.overrideAmount;
  return isAmount
    ? initAmountAdditionDescription(line, worker)
    : initRateAdditionDescription(line, worker);
}

/** True if the user can enter hours or units. For recurring lines, the service calculates them. */
export const mayEnterQuantity = ({
  recurring,
  kind,
  calcTypeId,
  isOnlyAmount,
}: PayComponent): boolean =>
  calcTypeId === 'WEIGHTED_OVERTIME' ||
  (!recurring &&
    !isOnlyAmount &&
    (kind !== 'deduction' || calcTypeId === 'RATE_X_UNITS' || calcTypeId === 'RATE_X_HOURS'));

/** Figures that can be entered in addition to the columns. */
export type AdditionalEntry = Extract<
  FigureNames<PayComponentRecord>,
  | 'additionalRate'
  | 'additionalAmountOverride'
  | 'overrideOvertimeFactor'
  | 'shortfallCollectionAmount'
>;
export interface AdditionalCell {
  name: AdditionalEntry;
  figure: BigDecimal | null | undefined;
  /** True if the user can change the figure. */
  showEditor: boolean;
}

/** Returns the additional rate of a line, or the additional amount that replaces it. */
export function getPayComponentAdditionalRateAmount(
  line: PayComponent,
): AdditionalCell | undefined {
  const amount = line.additionalAmountOverride ?? line.additionalAmount;
  // Factors and divisors can only be changed in the recurring pay instruction.
  const showEditor = line.calcAdjTypeId !== 'MULTIPLY' && line.calcAdjTypeId !== 'DIVIDE';
  if (amount) return { name: 'additionalAmountOverride', figure: amount, showEditor };
  const { kind, additionalRate: figure } = line;
  return kind === 'earning' && figure
    ? { name: 'additionalRate', figure, showEditor: true }
    : undefined;
}

/** Returns the overtime factor, if it differs from the earning's own or can be changed. */
export function getPayComponentOvertimeFactor(line: PayComponent): AdditionalCell | undefined {
  const figure =
    line.overrideOvertimeFactor ?? (isOvertime(line) ? line.overtimeFactor : undefined);
  return line.kind === 'earning' && figure
    ? { name: 'overrideOvertimeFactor', figure, showEditor: !line.recurring }
    : undefined;
}

/** Returns the amount to collect for a deduction that earlier pay was too low for. */
export const getArrears = (line: PayComponent): AdditionalCell | undefined =>
  line.arrearsBalance
    ? {
        name: 'shortfallCollectionAmount',
        figure: line.shortfallCollectionAmount,
        showEditor: true,
      }
    : undefined;
