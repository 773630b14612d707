import { sortBy } from 'es-toolkit';
import type { AskedQuestion, RepeatedRows } from './questionnaire';
import type { AnswerPlace } from './sheet';
import type { Form5500 } from './wizard';

const pensionCode = 'BENEFIT_CODE_P';

/** A code that the plan always has. */
export const isFixed = ({ sheet }: Form5500, asked: AskedQuestion, at: AnswerPlace): boolean =>
  asked.answerKey === pensionCode && sheet.answerOf(asked, at) === '3D';

/** As they are listed: fixed ones first, new ones last, the others by their numbers. */
export function mapRows(form: Form5500, repeat: RepeatedRows, at: AnswerPlace): string[] {
  const rows = form.sheet.rowsOf(repeat, at).map((row) => ({
    row,
    isOther: !repeat.questions.some((asked) => isFixed(form, asked, { ...at, row })),
    isNew: row.startsWith('new'),
    number: Number(row.replace(/\D/g, '')),
  }));
  return sortBy(rows, ['isOther', 'isNew', 'number']).map(({ row }) => row);
}

/** The last one is still empty: another one would only be in the way. */
export function disableAddNewRow(form: Form5500, repeat: RepeatedRows, at: AnswerPlace): boolean {
  const last = form.sheet.rowsOf(repeat, at).at(-1);
  return last !== undefined && form.sheet.isEmptyRow(repeat, { ...at, row: last });
}
