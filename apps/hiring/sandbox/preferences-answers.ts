import { compact, escape as escaped } from 'es-toolkit';
import type { Candidate } from '../src/candidates/records';
import { questionTypes } from '../src/preferences/codes';
import type { Question, Questionnaire } from '../src/preferences/records';

type Answers = NonNullable<Candidate['answers']>;

const choicesOf = ({ type, choices = [] }: Question) =>
  type === questionTypes.yesNo ? ['Yes', 'No'] : choices;
const nameOf = ({ id }: Question) => `answer-${id}`;

/** Returns the applicant's answer, or an empty text if it wasn't one of the choices. */
function answerIn(question: Question, sent: FormData): string {
  const answer = `${sent.get(nameOf(question)) ?? ''}`.trim().slice(0, 5000);
  return question.type === questionTypes.text || choicesOf(question).includes(answer) ? answer : '';
}

/** `missing` has the required questions without an answer. */
export function answersIn(
  { questions }: Pick<Questionnaire, 'questions'>,
  sentForm: FormData,
): { answers: Answers; missing: string[] } {
  const answers: Answers = [];
  const missing: string[] = [];
  for (const question of questions) {
    const answer = answerIn(question, sentForm);
    if (answer) answers.push({ question: question.text, answer });
    else if (question.isRequired) missing.push(question.text);
  }
  return { answers, missing };
}

/** Returns the questions as fields of a form, filled with earlier answers. */
export function questionFields(
  { questions }: Pick<Questionnaire, 'questions'>,
  sentForm = new FormData(),
): string {
  const fields = questions.map((question) => {
    const { text, type, isRequired } = question;
    const name = escaped(nameOf(question));
    const given = answerIn(question, sentForm);
    const required = isRequired ? ' required' : '';
    const label = `${escaped(text)}${isRequired ? '' : ' (optional)'}`;
    if (type === questionTypes.text)
      return `<p><label>${label}<br><textarea name="${name}" rows="3" cols="40" maxlength="5000"${required}>${escaped(given)}</textarea></label>`;
    const radios = choicesOf(question).map((choice) => {
      const isGiven = choice === given ? ' checked' : '';
      return `<label><input type="radio" name="${name}" value="${escaped(choice)}"${required}${isGiven}> ${escaped(choice)}</label>`;
    });
    return `<fieldset><legend>${label}</legend>${radios.join('<br>')}</fieldset>`;
  });
  return fields.join('');
}

const sentences = ['Bread, since I was twelve.', 'I would learn it.', ''];
/** Returns the answers of a sample applicant. They depend on `number`. */
export const sampleAnswers = (
  { questions }: Pick<Questionnaire, 'questions'>,
  number: number,
): Answers =>
  compact(
    questions.map((question) => {
      const possible = question.type === questionTypes.text ? sentences : choicesOf(question);
      const answer = possible[number % possible.length];
      return answer && { question: question.text, answer };
    }),
  );
