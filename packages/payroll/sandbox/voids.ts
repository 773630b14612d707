import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { mapValues } from 'es-toolkit';
import type { CheckRecord, NumberOrText, PayComponentRecord } from '../src/records/records';
import { decimalOf, figureToSend, zero } from './amounts';
import { deductedAmountsByLine, earnedAmountOf } from './calculate';

const negative = <F extends NumberOrText | null>(figure: F) =>
  (figure === null ? null : figureToSend(zero.minus(decimalOf(figure)))) as F;

/**
 * Returns the line with negative figures. `amount` is what it paid at that time, even if the rate
 * has changed.
 */
const negativeLine = (line: PayComponentRecord, amount: BigDecimal): PayComponentRecord => ({
  ...line,
  id: null,
  correlationId: `void-${line.correlationId}`,
  hours: negative(line.hours),
  units: negative(line.units),
  amount: negative(line.amount),
  overrideAmount: negative(figureToSend(amount)),
  additionalAmount: null,
  additionalAmountOverride: null,
  shortfallCollectionAmount: null,
});

const voidIdOf = ({ id }: CheckRecord) => `void-${id.entityKey}-`;
/** True if the second check voids the first one. */
export const isVoidOf = (check: CheckRecord, { id }: CheckRecord) =>
  id.correlationId?.startsWith(voidIdOf(check)) === true;

/** Returns a check that voids this one. It has the same figures, but negative. */
export function voidOf(check: CheckRecord): CheckRecord {
  const deductions = deductedAmountsByLine(check);
  return {
    ...structuredClone(check),
    id: { correlationId: `${voidIdOf(check)}${crypto.randomUUID()}` },
    checkSequenceNumber: 0,
    checkType: { value: 'VOID' },
    checkNumber: null,
    originalCheckNumber: check.checkNumber,
    alternateID: null,
    locallyPrintedIndicator: false,
    printCheckDate: null,
    depositInstructions: [],
    amount: negative(check.amount),
    grossAmount: negative(check.grossAmount),
    taxAmount: negative(check.taxAmount),
    deductionAmount: negative(check.deductionAmount),
    netPayAmount: negative(check.netPayAmount),
    payComponents: check.payComponents.map((line) =>
      negativeLine(line, deductions.get(line) ?? earnedAmountOf(line)),
    ),
    checkWithholdings:
      check.checkWithholdings &&
      mapValues(check.checkWithholdings, (taxes) =>
        taxes.map((tax) => ({ ...tax, taxAmount: negative(tax.taxAmount) })),
      ),
  };
}
