import { sortBy } from 'es-toolkit';
import type { AskedQuestion, RepeatedRows } from './questionnaire';
import type { AnswerPlace } from './sheet';
import type { Form5500 } from './wizard';

const pensionCode = 'BENEFIT_CODE_P';

/** True for a code that every plan has, so it can't be removed. */
export const isFixed = (
  { sheet }: Form5500,
  question: AskedQuestion,
  place: AnswerPlace,
): boolean => question.answerKey === pensionCode && sheet.answerOf(question, place) === '3D';

/**
 * Returns the rows in the order in which they are shown: fixed rows first, then by number, and new
 * rows last.
 */
export function mapRows(form: Form5500, repeat: RepeatedRows, place: AnswerPlace): string[] {
  const rows = form.sheet.rowsOf(repeat, place).map((row) => ({
    row,
    isRemovable: !repeat.questions.some((question) => isFixed(form, question, { ...place, row })),
    isNew: row.startsWith('new'),
    number: Number(row.replace(/\D/g, '')),
  }));
  return sortBy(rows, ['isRemovable', 'isNew', 'number']).map(({ row }) => row);
}

/** True while the last row is still empty. */
export function disableAddNewRow(
  form: Form5500,
  repeat: RepeatedRows,
  place: AnswerPlace,
): boolean {
  const lastRow = form.sheet.rowsOf(repeat, place).at(-1);
  return lastRow !== undefined && form.sheet.isEmptyRow(repeat, { ...place, row: lastRow });
}
