import type { AskedQuestion } from './questionnaire';
import type { FormGrouping, FormSection } from './records';
import type { AnswerPlace } from './sheet';
import { figureIn } from './values';
import type { Form5500 } from './wizard';

interface AsSponsor {
  /** The question whether the data is the same as the sponsor's. "Y" means yes. */
  anchor: AskedQuestion;
  /** The question that gets the answer "SAME" in that case. */
  target: AskedQuestion;
}

export function sameAsSponsorQuestionsIn(
  { questionnaire }: Form5500,
  { action = [] }: FormSection,
): AsSponsor | undefined {
  const found = action.find((one) => one.type === 'SAME_AS_SPONSOR');
  const [anchor, target] = found
    ? [questionnaire.find(found.anchor), questionnaire.find(found.target)]
    : [];
  return anchor && target && { anchor, target };
}

export function isSameAsSponsor(form: Form5500, section: FormSection): boolean {
  const { anchor } = sameAsSponsorQuestionsIn(form, section) ?? {};
  return anchor !== undefined && form.sheet.answerOf(anchor, form.answerPlaceOf(section)) === 'Y';
}

/**
 * Returns the groupings to show. While the data is the same as the sponsor's, edit mode only shows
 * that one question. Outside edit mode, the question is hidden.
 */
export function groupingsShown(
  form: Form5500,
  section: FormSection,
  isInEdit: boolean,
): FormGrouping[] {
  const { anchor } = sameAsSponsorQuestionsIn(form, section) ?? {};
  if (!anchor) return section.groupings;
  const isAnswered = isSameAsSponsor(form, section);
  if (isInEdit && !isAnswered) return section.groupings;
  const stays = ({ answerKey }: { answerKey: string }) =>
    (answerKey === anchor.answerKey) === isInEdit;
  if (!isInEdit && isAnswered) return [];
  return section.groupings
    .map((grouping) => ({ ...grouping, questions: grouping.questions.filter(stays) }))
    .filter(({ questions }) => questions.length > 0);
}

/** True if the section has no amounts and no rows, and so doesn't apply to the plan. */
export function isNotApplicable(form: Form5500, section: FormSection): boolean {
  if (!section.summaryType?.startsWith('NOT_APPLICABLE')) return false;
  const at = form.answerPlaceOf(section);
  const { questionnaire, sheet } = form;
  const hasAmount = (asked: AskedQuestion) =>
    !asked.repeat && Number(figureIn(sheet.answerOf(asked, at)) ?? 0) !== 0;
  return (
    !questionnaire.questionsIn(section).some(hasAmount) &&
    !questionnaire.repeatsIn(section).some((one) => sheet.rowsOf(one, at).length > 0)
  );
}

/** False for sections that are filled in automatically. */
export const mayEdit = ({ canSave }: Form5500, { summaryType }: FormSection): boolean =>
  canSave && summaryType !== 'NO_EDIT' && summaryType !== 'NOT_APPLICABLE_NO_EDIT';

/** True if the section is hidden, as it doesn't apply and can't be edited. */
export const isLeftOut = (form: Form5500, section: FormSection): boolean =>
  !mayEdit(form, section) &&
  isNotApplicable(form, section) &&
  (section.isSchedA === true ||
    (form.formType === 'EZ' && section.summaryType === 'NOT_APPLICABLE_NO_EDIT'));

/**
 * Returns the visible answers of the edited section, with their places. If only one row is being
 * edited, other rows are left out.
 */
export function* answersInEdit(form: Form5500): Generator<[asked: AskedQuestion, at: AnswerPlace]> {
  const { editedSection: section, editedRow, questionnaire, sheet } = form;
  if (!section) return;
  const own = new Set(
    groupingsShown(form, section, true).flatMap((grouping) => questionnaire.askedIn(grouping)),
  );
  for (const asked of questionnaire.questionsEditedIn(section)) {
    if (asked.section === section && !own.has(asked)) continue;
    const rows = !asked.repeat
      ? [undefined]
      : editedRow
        ? [editedRow]
        : sheet.rowsOf(asked.repeat, form.answerPlaceOf(section));
    for (const row of rows) {
      const at = form.answerPlaceOf(section, row);
      if (!sheet.isHidden(asked, at)) yield [asked, at];
    }
  }
}
