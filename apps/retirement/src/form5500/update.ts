import { merge } from 'es-toolkit';
import type { AskedQuestion, Questionnaire, RepeatedRows } from './questionnaire';
import type { FormSection, UpdateDocument } from './records';
import type { AnswerPlace, AnswerSheet } from './sheet';

/**
 * Returns what to save for a section: all its answers or those of one row, and the removed rows.
 */
export function buildSectionUpdates(
  sheet: AnswerSheet,
  form: Questionnaire,
  section: FormSection,
  at: AnswerPlace,
): UpdateDocument {
  const repeats = form.repeatsIn(section);
  const update = buildRemovals(sheet, repeats, at);
  const { standardUpdates, multRowUpdates } = update;
  const isSaved = ({ doNotPersist, calcExpression }: AskedQuestion) =>
    !doNotPersist && !calcExpression;
  for (const asked of form.questionsEditedIn(section).filter(isSaved)) {
    const { questionId, repeat, multRowKey: list } = asked;
    if (!repeat) {
      const answer = at.row ? undefined : sheet.answerToSave(asked, at);
      if (answer !== undefined) standardUpdates[questionId] = answer;
    } else if (list) {
      for (const row of at.row ? [at.row] : sheet.rowsOf(repeat, at)) {
        const answer = sheet.answerToSave(asked, { ...at, row });
        if (answer !== undefined)
          multRowUpdates[list] = merge(multRowUpdates[list] ?? {}, {
            [row]: { [questionId]: answer },
          });
      }
    }
  }
  pruneIndirectCompensation(update, form);
  return update;
}

/** Returns the removed rows. Used if rows are removed while no section is being edited. */
export function buildRemovals(
  sheet: AnswerSheet,
  repeats: readonly RepeatedRows[],
  at: AnswerPlace,
): UpdateDocument {
  const removed = repeats.flatMap((repeat) => {
    const rows = sheet.removedRows(repeat, at);
    return rows.length > 0 ? repeat.lists.map((list) => [list, rows] as const) : [];
  });
  return {
    standardUpdates: {},
    multRowUpdates: {},
    multRowDeletes: Object.fromEntries(removed),
    ...(at.carrier && { schedANumber: at.carrier }),
  };
}

const eligibility = [
  'ELIG_IND_SERV_PROV_C',
  'INDIR_AMT_ELIG_SERV_PROV_C',
  'INDIR_AMT_NON_ELIG_SERV_PROV_C',
] as const;

/**
 * Indirect pay of a service provider is either eligible or not. Only the amount that belongs to the
 * answer is saved.
 */
function pruneIndirectCompensation({ multRowUpdates }: UpdateDocument, form: Questionnaire): void {
  const [asked, eligible, other] = eligibility.map((key) => form.find(key));
  if (!asked?.multRowKey || !eligible?.multRowKey || !other?.multRowKey) return;
  const takeBack = ({ multRowKey, questionId }: AskedQuestion, row: string) => {
    const answers = multRowUpdates[multRowKey!]?.[row];
    if (answers && questionId in answers) answers[questionId] = null;
  };
  for (const [row, answers] of Object.entries(multRowUpdates[asked.multRowKey] ?? {})) {
    if (!(asked.questionId in answers)) continue;
    const answer = answers[asked.questionId]?.toLowerCase();
    if (answer !== 'y') takeBack(eligible, row);
    if (answer !== 'n') takeBack(other, row);
  }
}
