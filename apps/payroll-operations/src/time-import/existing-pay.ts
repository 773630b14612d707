import { BigDecimal } from '@vandrel/framework/big-decimal';
import { isHidden } from '@vandrel/framework/rights';
import { bigDecimalOf, isNonZero, sum } from '@vandrel/payroll/figures';
import type { ImportPreviewPayComponent, PayComponentRecord } from '@vandrel/payroll/records';
import { type PayrollKey, payrollService } from '@vandrel/payroll/service';
import { compact, groupBy } from 'es-toolkit';
import { fieldByMeasure, readPay } from './hours';
import { takesHours, usualLineValues } from './save-hours';

type Measure = ImportPreviewPayComponent['measure'];

/** What an employee already has in this payroll for one earning. */
export interface ExistingPay {
  pk: string;
  cltPcId: string;
  name: string;
  lines: readonly PayComponentRecord[];
}

export const existingFigureOf = ({ lines }: Pick<ExistingPay, 'lines'>, measure: Measure) =>
  sum(compact(lines.map((line) => bigDecimalOf(line[fieldByMeasure[measure]]))));

/**
 * True if the import would change this pay. It replaces the figure, but also removes further lines
 * of the same earning, and special values such as a rate for this check only.
 */
export function isReplaced(there: ExistingPay, pay: ImportPreviewPayComponent): boolean {
  const field = fieldByMeasure[pay.measure];
  const own = Object.entries({ ...usualLineValues, [field]: null }).flatMap(([key, usual]) => {
    const name = key as keyof typeof usualLineValues;
    return there.lines
      .filter((line) => !isHidden(line, name) && (line[name] ?? usual) !== usual)
      .map(() => name);
  });
  return (
    own.some((name) => name !== field) ||
    own.length > 1 ||
    !existingFigureOf(there, pay.measure).equals(readPay(pay).figure ?? BigDecimal.ZERO)
  );
}

/**
 * Loads the pay on the checks that the import would change. The hours of salaried employees are
 * left out, as they don't change the salary.
 */
export async function readExistingPay(key: PayrollKey): Promise<ExistingPay[]> {
  const allPayees = await payrollService.payees(key);
  const paid = allPayees.filter(({ worker, totals }) => worker && totals?.checkCount);
  const salaried = new Set(
    paid.filter(({ workerPayType }) => workerPayType === 'SALARY').map(({ pk }) => pk),
  );
  const payees =
    paid.length > 0 ? await payrollService.checks(key, { pks: paid.map(({ pk }) => pk) }) : [];
  return payees.flatMap(({ pk, checks }) => {
    const measures: Measure[] = salaried.has(pk)
      ? ['UNITS', 'AMOUNT']
      : ['HOURS', 'UNITS', 'AMOUNT'];
    const lines = (checks ?? []).filter(takesHours).flatMap(({ payComponents }) => payComponents);
    return Object.entries(groupBy(lines, ({ clientPayCompId }) => clientPayCompId)).flatMap(
      ([cltPcId, own]) =>
        measures.some((measure) => isNonZero(existingFigureOf({ lines: own }, measure)))
          ? { pk, cltPcId, name: own[0]!.name, lines: own }
          : [],
    );
  });
}
