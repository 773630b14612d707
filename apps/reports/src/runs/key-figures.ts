import { BigDecimal } from '@vandrel/framework/big-decimal';
import { dates } from '@vandrel/framework/kit/dates';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { compact, uniq } from 'es-toolkit';
import type { QuickAnswerName, ReportResult, RunKeyFigure } from '../data/records';
import type { Key } from '../texts/en';

const labels: Readonly<Record<QuickAnswerName, Key>> = {
  CHECK_DATE: 'reports.answer.checkDate',
  TOTAL_HOURS: 'reports.answer.hours',
  OVERTIME_HOURS: 'reports.answer.overtime',
  TOTAL_GROSS: 'reports.answer.gross',
  TOTAL_TAXES: 'reports.answer.taxes',
  TOTAL_DEDUCTIONS: 'reports.answer.deductions',
  TOTAL_NET: 'reports.answer.net',
  EMPLOYEE_COUNT: 'reports.answer.people',
  EMPLOYEE_NAME: 'reports.answer.name',
  CHECKS: 'reports.answer.checks',
  DEDUCTIONS: 'reports.answer.deductions',
};
/** Returns the label of a figure. Unknown names are shown as the service sends them. */
export const figureLabelOf = (name: string): string =>
  Object.hasOwn(labels, name) ? labels[name as QuickAnswerName] : name;

type TypedValue = Partial<Pick<RunKeyFigure, 'value'>> & Pick<RunKeyFigure, 'dataTypeCode'>;

/** Some services send "n/a" or an empty text instead of an amount. */
const isReadable = ({ value = '', dataTypeCode }: TypedValue) =>
  `${value}`.trim() !== '' && (dataTypeCode !== 'CURR' || !Number.isNaN(Number(value)));

export function formatFigure(figure: TypedValue): string {
  if (!isReadable(figure)) return '—';
  const { value, dataTypeCode } = figure;
  if (dataTypeCode === 'CURR') return qelBigDecimalToCurrency(new BigDecimal(String(value)));
  const day = dataTypeCode === 'DATE' ? dates.day(String(value)) : '';
  // A date in an unknown format is shown unchanged.
  return day || String(value);
}

/** Returns the names of the figures that have a column, in the order of first appearance. */
export function figureNamesIn(runs: readonly ReportResult[]): string[] {
  const figures = runs.flatMap(({ quickAnswers = [] }) => quickAnswers);
  const primary = figures.filter(({ typeCode }) => typeCode === 'PRIM');
  return uniq(compact(primary.map(({ screenLabelName }) => screenLabelName)));
}

/** Returns a key figure of a run, or `undefined` if it is missing or zero. */
export const figureIn = (
  { quickAnswers = [] }: ReportResult,
  name: string,
): RunKeyFigure | undefined =>
  quickAnswers.find(
    (figure) => figure.screenLabelName === name && isReadable(figure) && Number(figure.value) !== 0,
  );

/** Returns the figure that leads to the transactions of a run. */
export const transactionsFigureOf = ({
  quickAnswers = [],
}: ReportResult): RunKeyFigure | undefined =>
  quickAnswers.find(({ typeCode, screenLabelName }) => typeCode === 'DETL' && screenLabelName);
