import type { AskedQuestion } from './questionnaire';
import type { FormGrouping, FormQuestion, FormSection } from './records';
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
  const sameAsSponsor = action.find((one) => one.type === 'SAME_AS_SPONSOR');
  if (!sameAsSponsor) return undefined;
  const anchor = questionnaire.find(sameAsSponsor.anchor);
  const target = questionnaire.find(sameAsSponsor.target);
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
  { isInEdit }: { isInEdit: boolean },
): FormGrouping[] {
  const { anchor } = sameAsSponsorQuestionsIn(form, section) ?? {};
  if (!anchor) return section.groupings;
  const isSame = isSameAsSponsor(form, section);
  if (isInEdit && !isSame) return section.groupings;
  if (!isInEdit && isSame) return [];
  const isShown = ({ answerKey }: FormQuestion) => {
    const isAnchor = answerKey === anchor.answerKey;
    return isInEdit ? isAnchor : !isAnchor;
  };
  return section.groupings
    .map((grouping) => ({ ...grouping, questions: grouping.questions.filter(isShown) }))
    .filter(({ questions }) => questions.length > 0);
}

/** True if the section has no amounts and no rows, and so doesn't apply to the plan. */
export function isNotApplicable(form: Form5500, section: FormSection): boolean {
  if (!section.summaryType?.startsWith('NOT_APPLICABLE')) return false;
  const place = form.answerPlaceOf(section);
  const { questionnaire, sheet } = form;
  const hasAmount = (question: AskedQuestion) =>
    !question.repeat && Number(figureIn(sheet.answerOf(question, place)) ?? 0) !== 0;
  const hasAmounts = questionnaire.questionsIn(section).some(hasAmount);
  const hasRows = questionnaire
    .repeatsIn(section)
    .some((repeat) => sheet.rowsOf(repeat, place).length > 0);
  return !hasAmounts && !hasRows;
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
export function* answersInEdit(
  form: Form5500,
): Generator<{ question: AskedQuestion; place: AnswerPlace }> {
  const { editedSection: section, editedRow, questionnaire, sheet } = form;
  if (!section) return;
  const shownInSection = new Set(
    groupingsShown(form, section, { isInEdit: true }).flatMap((grouping) =>
      questionnaire.questionsOf(grouping),
    ),
  );
  const rowsOf = ({ repeat }: AskedQuestion) => {
    if (!repeat) return [undefined];
    return editedRow ? [editedRow] : sheet.rowsOf(repeat, form.answerPlaceOf(section));
  };
  for (const question of questionnaire.questionsEditedIn(section)) {
    if (question.section === section && !shownInSection.has(question)) continue;
    for (const row of rowsOf(question)) {
      const place = form.answerPlaceOf(section, row);
      if (!sheet.isHidden(question, place)) yield { question, place };
    }
  }
}
