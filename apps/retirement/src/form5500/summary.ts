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
  asked: AskedQuestion,
  at: AnswerPlace,
): string {
  const answer = sheet.answerOf(asked, at);
  if (asked.type === controlTypes.zip) {
    const extension = questionnaire.find(asked.zipExtName ?? '');
    return toZipCode(answer + (extension ? sheet.answerOf(extension, at) : ''));
  }
  if (asked.type === controlTypes.checkbox) return chosenText(asked, answer) ?? '';
  return chosenText(asked, answer) ?? (formatFieldValue(asked.type, answer) || answer);
}
