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
export function isReplaced(existing: ExistingPay, pay: ImportPreviewPayComponent): boolean {
  const field = fieldByMeasure[pay.measure];
  const usualValues: Partial<PayComponentRecord> = { ...usualLineValues, [field]: null };
  const fields = Object.keys(usualValues) as (keyof PayComponentRecord)[];
  const isEntered = (line: PayComponentRecord, name: keyof PayComponentRecord) => {
    const usual = usualValues[name];
    return !isHidden(line, name) && (line[name] ?? usual) !== usual;
  };
  const enteredFields = existing.lines.flatMap((line) =>
    fields.filter((name) => isEntered(line, name)),
  );
  const hasSpecialValue = enteredFields.some((name) => name !== field);
  const hasSeveralLines = enteredFields.length > 1;
  if (hasSpecialValue || hasSeveralLines) return true;
  const figureInFile = readPay(pay).figure ?? BigDecimal.ZERO;
  return !existingFigureOf(existing, pay.measure).equals(figureInFile);
}

/**
 * Loads the pay on the checks that the import would change. The hours of salaried employees are
 * left out, as they don't change the salary.
 */
export async function readExistingPay(key: PayrollKey): Promise<ExistingPay[]> {
  const allPayees = await payrollService.payees(key);
  const paid = allPayees.filter(({ worker, totals }) => worker && totals?.checkCount);
  if (paid.length === 0) return [];
  const salaried = paid.filter(({ workerPayType }) => workerPayType === 'SALARY');
  const salariedPks = new Set(salaried.map(({ pk }) => pk));
  const payees = await payrollService.checks(key, { pks: paid.map(({ pk }) => pk) });
  return payees.flatMap(({ pk, checks }) => {
    const checksWithHours = checks?.filter(takesHours) ?? [];
    const allLines = checksWithHours.flatMap(({ payComponents }) => payComponents);
    const linesByEarning = groupBy(allLines, ({ clientPayCompId }) => clientPayCompId);
    const existing = Object.entries(linesByEarning).map(([cltPcId, lines]) => ({
      pk,
      cltPcId,
      name: lines[0]!.name,
      lines,
    }));
    const measures: Measure[] = salariedPks.has(pk)
      ? ['UNITS', 'AMOUNT']
      : ['HOURS', 'UNITS', 'AMOUNT'];
    return existing.filter((pay) =>
      measures.some((measure) => isNonZero(existingFigureOf(pay, measure))),
    );
  });
}
