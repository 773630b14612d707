import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { figureText, rateText } from '@vandrel/framework/money';
import { isNonZero } from '@vandrel/payroll/figures';
import type { PayComponentRecord, WorkerRecord } from '@vandrel/payroll/records';
import type { FigureNames } from '../../model/edited-record';
import type { PayComponent } from '../../model/pay-component';

/** Something that makes a rate or an amount another than the worker's own. */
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

/** What is said of a line beside its name. */
interface PayComponentDescription {
  payRateLabel: 'rate' | 'newRate' | 'calcRate' | 'customRate' | 'amount' | 'newAmount' | 'calcAmount' | 'customAmount' | 'grossUpTo';
  /** The rate or amount, as its field shows it; none where somebody has entered one on the check. */
  payRate?: string;
  per?: 'hr' | 'unit';
  modifiers: readonly Modifier[];
}

type Rated = Pick<WorkerRecord, 'defaultSplitPayRate'>;
const isOvertime = ({ reportCode }: PayComponent) => reportCode === '2';

const methodOf = ({ calcTypeId: label }: PayComponent): Modifier[] =>
  label === 'RATE_X_UNITS' || label === 'RATE_X_HOURS' ? [{ label }] : [];

function initRateAdditionDescription(line: PayComponent, worker?: Rated): PayComponentDescription {
  const { shift, additionalRate, overrideOvertimeFactor, overtimeFactor } = line;
  const factor = overrideOvertimeFactor ?? (isOvertime(line) ? overtimeFactor : undefined);
  const modifiers: Modifier[] = [
    ...(shift ? [{ label: 'shift', value: shift } as const] : []),
    ...(isNonZero(additionalRate) ? [{ label: 'additionalRate', value: rateText(additionalRate) } as const] : []),
    ...(factor ? [{ label: 'overtimeFactor', value: factor.toString() } as const] : []),
  ];
  const rate = line.rateInForce;
  const per = line.isPayRateTypeHours() ? 'hr' : 'unit';
  if (line.overrideRate || !isNonZero(rate)) return { payRateLabel: 'customRate', modifiers: methodOf(line) };
  const payRateLabel = modifiers.length > 0 ? 'calcRate' : line.isNewPay(worker) ? 'newRate' : 'rate';
  return { payRateLabel, payRate: figureText(rate.round(4)), per, modifiers: [...modifiers, ...methodOf(line)] };
}

function initAmountAdditionDescription(line: PayComponent, worker?: Rated): PayComponentDescription | undefined {
  const { overrideAmount, amount, additionalAmountOverride, additionalAmount, calcAdjTypeId } = line;
  const additional = additionalAmountOverride ?? additionalAmount;
  const isNew = line.isNewPay(worker);
  if (overrideAmount && isNew === undefined) return { payRateLabel: 'customAmount', modifiers: [] };
  if (!amount && !isNonZero(additional)) return undefined;
  const by = calcAdjTypeId ?? 'ADD';
  const value = additional ? (by === 'ADD' || by === 'SUBTRACT' ? rateText(additional) : additional.toString()) : undefined;
  const modifiers: Modifier[] = isNonZero(additional) ? [{ label: `additionalAmount.${by}`, value }] : [];
  const payRateLabel = modifiers.length > 0 ? 'calcAmount' : isNew ? 'newAmount' : 'amount';
  return { payRateLabel, payRate: amount ? figureText(amount) : undefined, modifiers: [...modifiers, ...methodOf(line)] };
}

/** Undefined where there is nothing to say, as of a line that nobody has filled in, or of hours that are only noted. */
export function lineDescriptionOf(line: PayComponent, worker?: Rated): PayComponentDescription | undefined {
  if (line.memoOnly) return undefined;
  if (line.grossUpToEarningIndicator) return { payRateLabel: 'grossUpTo', modifiers: [] };
  const isAmount = line.payRateTypeId === 'AMOUNT' || line.overrideAmount;
  return isAmount ? initAmountAdditionDescription(line, worker) : initRateAdditionDescription(line, worker);
}

/** Whether hours or units can be entered. Of a standing line the service knows them. */
export const mayEnterQuantity = ({ recurring, kind, calcTypeId, isOnlyAmount }: PayComponent): boolean =>
  calcTypeId === 'WEIGHTED_OVERTIME' ||
  (!recurring && !isOnlyAmount && (kind !== 'deduction' || calcTypeId === 'RATE_X_UNITS' || calcTypeId === 'RATE_X_HOURS'));

/** What else can be entered on a line beside its columns. */
export type AdditionalEntry = Extract<
  FigureNames<PayComponentRecord>,
  'additionalRate' | 'additionalAmountOverride' | 'overrideOvertimeFactor' | 'shortfallCollectionAmount'
>;
export interface AdditionalCell {
  name: AdditionalEntry;
  figure: BigDecimal | null | undefined;
  /** Whether another figure can be entered. */
  showEditor: boolean;
}

/** An additional rate or, in its place, an additional amount. */
export function getPayComponentAdditionalRateAmount(line: PayComponent): AdditionalCell | undefined {
  const amount = line.additionalAmountOverride ?? line.additionalAmount;
  // What multiplies or divides is a matter of the standing instruction.
  const showEditor = line.calcAdjTypeId !== 'MULTIPLY' && line.calcAdjTypeId !== 'DIVIDE';
  if (amount) return { name: 'additionalAmountOverride', figure: amount, showEditor };
  const { kind, additionalRate: figure } = line;
  return kind === 'earning' && figure ? { name: 'additionalRate', figure, showEditor: true } : undefined;
}

/** Only where it is another than that of the earning itself, or may become one. */
export function getPayComponentOvertimeFactor(line: PayComponent): AdditionalCell | undefined {
  const figure = line.overrideOvertimeFactor ?? (isOvertime(line) ? line.overtimeFactor : undefined);
  return line.kind === 'earning' && figure ? { name: 'overrideOvertimeFactor', figure, showEditor: !line.recurring } : undefined;
}

/** Of a deduction for which the pay was not enough before. */
export const getArrears = (line: PayComponent): AdditionalCell | undefined =>
  line.arrearsBalance ? { name: 'shortfallCollectionAmount', figure: line.shortfallCollectionAmount, showEditor: true } : undefined;
