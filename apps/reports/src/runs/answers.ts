import { BigDecimal } from '@vandrel/framework/big-decimal';
import { dates } from '@vandrel/framework/kit/dates';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { uniq } from 'es-toolkit';
import type { QuickAnswerName, ReportResult, RunKeyFigure } from '../data/records';
import type { Key } from '../texts/en';

const texts: Readonly<Record<QuickAnswerName, Key>> = {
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
export const textOfAnswer = (name: string): string =>
  Object.hasOwn(texts, name) ? texts[name as QuickAnswerName] : name;

type Figure = Partial<Pick<RunKeyFigure, 'value'>> & Pick<RunKeyFigure, 'dataTypeCode'>;

/** Some services send "n/a" or an empty text instead of an amount. */
const isReadable = ({ value = '', dataTypeCode }: Figure) =>
  `${value}`.trim() !== '' && (dataTypeCode !== 'CURR' || !Number.isNaN(Number(value)));

export function formatAnswer(figure: Figure): string {
  if (!isReadable(figure)) return '—';
  const { value, dataTypeCode } = figure;
  if (dataTypeCode === 'CURR') return qelBigDecimalToCurrency(new BigDecimal(String(value)));
  // A date in an unknown format is shown unchanged.
  return (dataTypeCode === 'DATE' && dates.day(String(value))) || String(value);
}

export const answerNamesIn = (runs: readonly ReportResult[]): string[] =>
  uniq(
    runs.flatMap(({ quickAnswers = [] }) =>
      quickAnswers
        .filter(({ typeCode, screenLabelName }) => typeCode === 'PRIM' && screenLabelName)
        .map((one) => one.screenLabelName),
    ),
  );

/** Returns a key figure of a run, or `undefined` if it is missing or zero. */
export const answerIn = (
  { quickAnswers = [] }: ReportResult,
  name: string,
): RunKeyFigure | undefined =>
  quickAnswers.find(
    (answer) => answer.screenLabelName === name && isReadable(answer) && Number(answer.value) !== 0,
  );

/** Returns the figure that leads to the transactions of a run. */
export const detailOf = ({ quickAnswers = [] }: ReportResult): RunKeyFigure | undefined =>
  quickAnswers.find(({ typeCode, screenLabelName }) => typeCode === 'DETL' && screenLabelName);
