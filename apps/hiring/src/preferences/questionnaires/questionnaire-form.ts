import { uniq } from 'es-toolkit';
import { questionTypes } from '../codes';
import type { Question, Questionnaire, QuestionnaireDraft } from '../records';

/** A question while it is written. */
export interface QuestionEntry extends Omit<Question, 'choices' | 'isRequired'> {
  /** As typed: one on each line. */
  choices: string;
  isRequired: boolean;
}
export interface QuestionnaireForm {
  title: string;
  questions: readonly QuestionEntry[];
}

/** Not every service sends all of it. Without an id, a question is known by its place: read again, it is the same one. */
const entryOf = (
  { id, text = '', type = questionTypes.text, choices = [], isRequired = false }: Partial<Question>,
  at: number,
): QuestionEntry => ({
  id: id ?? `${at}`,
  text,
  type,
  choices: choices.join('\n'),
  isRequired,
});
/** The page names questions itself: sent twice, they are there once. */
export const newQuestion = () => entryOf({ id: crypto.randomUUID() }, 0);

export const choicesIn = (typed: string): string[] => uniq(typed.split('\n').map((line) => line.trim())).filter(Boolean);

export const formOf = ({ title = '', questions = [] }: Partial<Questionnaire>): QuestionnaireForm => ({
  title,
  questions: questions.map(entryOf),
});
export const newQuestionnaire = (): QuestionnaireForm => ({ title: '', questions: [newQuestion()] });

export const draftOf = ({ title, questions }: QuestionnaireForm): QuestionnaireDraft => ({
  title: title.trim(),
  questions: questions.map(({ id, text, type, choices, isRequired }) => ({
    id,
    text: text.trim(),
    type,
    // Also of kinds that only the service knows.
    ...(choices && type !== questionTypes.text && type !== questionTypes.yesNo && { choices: choicesIn(choices) }),
    isRequired,
  })),
});
