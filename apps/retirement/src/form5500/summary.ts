import { formatFieldValue, toZipCode } from '@vandrel/quon/dynamic-forms';
import type { AskedQuestion } from './questionnaire';
import { controlTypes } from './records';
import type { AnswerPlace } from './sheet';
import type { Form5500 } from './wizard';

/** Returns the text of the selected option. */
export const chosenText = (
  { responseTextMap = [] }: AskedQuestion,
  answer: string,
): string | undefined => responseTextMap.find(({ value }) => value === answer)?.displayText;

export function answerTextOf(
  { sheet, questionnaire }: Form5500,
  question: AskedQuestion,
  place: AnswerPlace,
): string {
  const answer = sheet.answerOf(question, place);
  if (question.type === controlTypes.zip) {
    const extension = questionnaire.find(question.zipExtName ?? '');
    const extensionAnswer = extension ? sheet.answerOf(extension, place) : '';
    return toZipCode(answer + extensionAnswer);
  }
  if (question.type === controlTypes.checkbox) return chosenText(question, answer) ?? '';
  return chosenText(question, answer) ?? (formatFieldValue(question.type, answer) || answer);
}
