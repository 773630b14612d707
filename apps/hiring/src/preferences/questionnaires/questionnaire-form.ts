import { uniq } from 'es-toolkit';
import { questionTypes } from '../codes';
import type { Question, Questionnaire, QuestionnaireDraft } from '../records';

export interface QuestionEntry extends Omit<Question, 'choices' | 'isRequired'> {
  /** The choices as the user typed them, one on each line. */
  choices: string;
  isRequired: boolean;
}
export interface QuestionnaireForm {
  title: string;
  questions: readonly QuestionEntry[];
}

/**
 * Adds default values, because some services leave out fields. A question without an ID gets its
 * position, so that it is the same after a reload.
 */
const entryOf = (
  { id, text = '', type = questionTypes.text, choices = [], isRequired = false }: Partial<Question>,
  index: number,
): QuestionEntry => ({
  id: id ?? `${index}`,
  text,
  type,
  choices: choices.join('\n'),
  isRequired,
});
/** The page generates the ID, so that a retry doesn't add the question twice. */
export const newQuestion = () => entryOf({ id: crypto.randomUUID() }, 0);

export const choicesIn = (typed: string): string[] =>
  uniq(typed.split('\n').map((line) => line.trim())).filter(Boolean);

export const formOf = ({
  title = '',
  questions = [],
}: Partial<Questionnaire>): QuestionnaireForm => ({
  title,
  questions: questions.map(entryOf),
});
export const newQuestionnaire = (): QuestionnaireForm => ({
  title: '',
  questions: [newQuestion()],
});

export const draftOf = ({ title, questions }: QuestionnaireForm): QuestionnaireDraft => ({
  title: title.trim(),
  questions: questions.map(({ id, text, type, choices, isRequired }) => ({
    id,
    text: text.trim(),
    type,
    // Choices are also kept for types that only the service knows.
    ...(choices &&
      type !== questionTypes.text &&
      type !== questionTypes.yesNo && { choices: choicesIn(choices) }),
    isRequired,
  })),
});
