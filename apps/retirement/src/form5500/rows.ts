import { sortBy } from 'es-toolkit';
import type { Repeat } from './questionnaire';
import type { At } from './sheet';
import type { Form5500 } from './wizard';

const pensionCode = 'BENEFIT_CODE_P';

/** A code that the plan always has. */
export function isFixed({ sheet, questionnaire }: Form5500, at: At): boolean {
  const asked = questionnaire.find(pensionCode);
  return asked !== undefined && sheet.answerOf(asked, at) === '3D';
}

/** As they are listed: fixed ones first, new ones last, the others by their numbers. */
export function mapRows(form: Form5500, repeat: Repeat, at: At): string[] {
  const hasCodes = repeat.questions.some(({ answerKey }) => answerKey === pensionCode);
  const rows = form.sheet.rowsOf(repeat, at).map((row) => ({
    ...{ row, isOther: !hasCodes || !isFixed(form, { ...at, row }) },
    ...{ isNew: row.startsWith('new'), number: Number(row.replace(/\D/g, '')) },
  }));
  return sortBy(rows, ['isOther', 'isNew', 'number']).map(({ row }) => row);
}

/** The last one is still empty: another one would only be in the way. */
export function disableAddNewRow(form: Form5500, repeat: Repeat, at: At): boolean {
  const last = form.sheet.rowsOf(repeat, at).at(-1);
  return last !== undefined && form.sheet.isEmptyRow(repeat, { ...at, row: last });
}
