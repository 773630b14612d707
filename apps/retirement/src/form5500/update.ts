import type { AskedQuestion, Questionnaire, RepeatedRows } from './questionnaire';
import type { FormSection, UpdateDocument } from './records';
import type { AnswerPlace, AnswerSheet } from './sheet';

/**
 * Returns what to save for a section: all its answers or those of one row, and the removed rows.
 */
export function buildSectionUpdates(
  sheet: AnswerSheet,
  questionnaire: Questionnaire,
  section: FormSection,
  place: AnswerPlace,
): UpdateDocument {
  const update = buildRemovals(sheet, questionnaire.repeatsIn(section), place);
  const { standardUpdates, multRowUpdates } = update;
  for (const question of questionnaire.questionsEditedIn(section)) {
    if (question.doNotPersist || question.calcExpression) continue;
    const { questionId, repeat, multRowKey: list } = question;
    if (!repeat) {
      const answer = place.row ? undefined : sheet.answerToSave(question, place);
      if (answer !== undefined) standardUpdates[questionId] = answer;
    } else if (list) {
      const rows = place.row ? [place.row] : sheet.rowsOf(repeat, place);
      for (const row of rows) {
        const answer = sheet.answerToSave(question, { ...place, row });
        if (answer === undefined) continue;
        multRowUpdates[list] ??= {};
        multRowUpdates[list][row] ??= {};
        multRowUpdates[list][row][questionId] = answer;
      }
    }
  }
  pruneIndirectCompensation(update, questionnaire);
  return update;
}

/** Returns the removed rows. Used if rows are removed while no section is being edited. */
export function buildRemovals(
  sheet: AnswerSheet,
  repeats: readonly RepeatedRows[],
  place: AnswerPlace,
): UpdateDocument {
  const multRowDeletes: UpdateDocument['multRowDeletes'] = {};
  for (const repeat of repeats) {
    const rows = sheet.removedRows(repeat, place);
    if (rows.length === 0) continue;
    for (const list of repeat.lists) multRowDeletes[list] = rows;
  }
  return {
    standardUpdates: {},
    multRowUpdates: {},
    multRowDeletes,
    ...(place.carrier && { schedANumber: place.carrier }),
  };
}

/**
 * Indirect pay of a service provider is either eligible or not. Only the amount that belongs to the
 * answer is saved.
 */
function pruneIndirectCompensation(
  { multRowUpdates }: UpdateDocument,
  questionnaire: Questionnaire,
): void {
  const isEligible = questionnaire.find('ELIG_IND_SERV_PROV_C');
  const eligibleAmount = questionnaire.find('INDIR_AMT_ELIG_SERV_PROV_C');
  const otherAmount = questionnaire.find('INDIR_AMT_NON_ELIG_SERV_PROV_C');
  if (!isEligible?.multRowKey || !eligibleAmount?.multRowKey || !otherAmount?.multRowKey) return;
  const deleteAnswer = ({ multRowKey, questionId }: AskedQuestion, row: string) => {
    const answers = multRowUpdates[multRowKey!]?.[row];
    if (answers && questionId in answers) answers[questionId] = null;
  };
  for (const [row, answers] of Object.entries(multRowUpdates[isEligible.multRowKey] ?? {})) {
    if (!(isEligible.questionId in answers)) continue;
    const answer = answers[isEligible.questionId]?.toLowerCase();
    if (answer !== 'y') deleteAnswer(eligibleAmount, row);
    if (answer !== 'n') deleteAnswer(otherAmount, row);
  }
}
