import { type Routes, refuse } from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import { isPlainObject, pull, uniq } from 'es-toolkit';
import { questionTypes } from '../src/preferences/codes';
import type { Question, Questionnaire } from '../src/preferences/records';
import { isOneOf } from './jobs-input';
import { faultsOf, refuseWith } from './postings-input';
import type { AreaRequest } from './preferences';

const longest = { title: 200, question: 1000 };

const isQuestion = (one: Partial<Question>) =>
  isPlainObject(one) &&
  typeof one.id === 'string' &&
  one.id !== '' &&
  typeof one.text === 'string' &&
  isOneOf(questionTypes, one.type) &&
  (one.choices === undefined ||
    (Array.isArray(one.choices) && one.choices.every((choice) => typeof choice === 'string')));

/** Returns undefined if the questions can't come from the page. */
function questionsIn(sent: unknown): Question[] | undefined {
  if (!Array.isArray(sent) || !sent.every(isQuestion)) return undefined;
  const questions = sent as Question[];
  if (uniq(questions.map(({ id }) => id)).length < questions.length) return undefined;
  return questions.map(({ id, text, type, choices = [], isRequired }) => ({
    id,
    text: text.trim(),
    type,
    ...(type === questionTypes.choice && {
      choices: uniq(choices.map((choice) => choice.trim()).filter(Boolean)),
    }),
    ...(isRequired && { isRequired: true }),
  }));
}

function contentIn(asked: AreaRequest): Pick<Questionnaire, 'title' | 'questions'> {
  const { body } = asked;
  const questions =
    questionsIn(body?.questions) ??
    refuse(400, { reason: 'See `QuestionnaireDraft` in `apps/hiring/src/preferences/records`.' });
  const title = `${body.title ?? ''}`.trim();
  const texts = questions.flatMap(({ text, choices = [] }) => [text, ...choices]);
  const withoutChoice = questions.find(({ choices }) => choices && choices.length < 2);
  const faults = faultsOf([
    [!title, 'title', 'HIRE511'],
    [title.length > longest.title, 'title', 'HIRE500', longest.title],
    [questions.length === 0 || texts.includes(''), 'questions', 'HIRE512'],
    [
      texts.some((text) => text.length > longest.question),
      'questions',
      'HIRE500',
      longest.question,
    ],
    [withoutChoice, 'questions', 'HIRE513', withoutChoice?.text],
  ]);
  return faults.length > 0 ? refuseWith(faults, asked) : { title, questions };
}

function add(asked: AreaRequest): Questionnaire {
  const { book, body } = asked;
  const known = findByRequestId(
    asked,
    body?.requestId,
    book.questionnaires,
    ({ requestId }) => requestId,
  );
  if (known) return known;
  const content = contentIn(asked);
  const questionnaire = { ...content, id: book.newId('Q'), requestId: body.requestId };
  book.questionnaires.push(questionnaire);
  return questionnaire;
}

/** Adds the latest applications first, because those applicants answered the old version. */
const about =
  (work: (asked: AreaRequest, questionnaire: Questionnaire) => unknown) => (asked: AreaRequest) => {
    const { book, parameters } = asked;
    book.catchUp();
    return work(
      asked,
      book.questionnaires.find(({ id }) => id === parameters['questionnaireId']) ?? refuse(404),
    );
  };

const save = (asked: AreaRequest, questionnaire: Questionnaire): Questionnaire =>
  Object.assign(questionnaire, contentIn(asked));

function remove({ book }: AreaRequest, questionnaire: Questionnaire): void {
  pull(book.questionnaires, [questionnaire]);
  for (const posting of book.postings)
    if (posting.questionnaireId === questionnaire.id) posting.questionnaireId = undefined;
}

const questionnaires = '/canman-rem/account/:caid/questionnaire';
export const questionnaireRoutes: Routes<'hiringPreferences'> = {
  [`POST ${questionnaires}`]: add,
  [`GET ${questionnaires}/:questionnaireId`]: about((_, questionnaire) => questionnaire),
  [`PUT ${questionnaires}/:questionnaireId`]: about(save),
  [`DELETE ${questionnaires}/:questionnaireId`]: about(remove),
};
