import type { Day } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import {
  answerTypes,
  isAway,
  jobCostingLevel,
  laborDistributionLevel,
  type PunchType,
  punchTypes,
  type StatusType,
  serviceStatusCodes,
  statusTypes,
  unassigned,
} from '../../src/codes/codes';
import type {
  NewPunch,
  PromptAnswer,
  PunchPrompt,
  PunchWarning,
  WorkDetails,
} from '../../src/records/records';
import {
  type Localized,
  ownPersonOf,
  type RequestContext,
  refuse,
  refuseBecause,
} from '../handlers';
import { dayIn } from '../wall-clock';

type Language = RequestContext['language'];

const { CLOCK_IN, CLOCK_OUT, BEGIN_MEAL, END_MEAL, BEGIN_BREAK, END_BREAK, TRANSFER, CALLBACK } =
  punchTypes;
const { ABSENT, WORKING, OUT, AT_MEAL, ON_BREAK } = statusTypes;

const possiblePunches: Record<StatusType, readonly PunchType[]> = {
  [ABSENT]: [CLOCK_IN, CALLBACK],
  [OUT]: [CLOCK_IN, CALLBACK],
  [WORKING]: [CLOCK_OUT, BEGIN_MEAL, BEGIN_BREAK, TRANSFER],
  [AT_MEAL]: [END_MEAL],
  [ON_BREAK]: [END_BREAK],
};
const texts = {
  unit: {
    en: 'This department no longer exists. Choose another one.',
    es: 'Este departamento ya no existe. Elija otro.',
  },
  ended: { en: 'No one works there anymore by then.', es: 'Para entonces ya nadie trabaja ahí.' },
  question: {
    en: 'Answer your company’s question first.',
    es: 'Responda primero a la pregunta de su empresa.',
  },
  note: { en: 'Your note is too long.', es: 'Su nota es demasiado larga.' },
  noMeal: {
    en: 'You worked more than five hours without a meal break. If that’s wrong, tell your manager.',
    es: 'Ha trabajado más de cinco horas sin una comida. Si no es así, avise a su gerente.',
  },
} as const;

export function nextPunch(status: StatusType, hasEaten: boolean): PunchType {
  if (status === WORKING) return hasEaten ? CLOCK_OUT : BEGIN_MEAL;
  return possiblePunches[status][0]!;
}

interface Question {
  text: Localized;
  choices?: readonly Localized[];
  isRequired: boolean;
}
/** The questions that employees have to answer when they clock out. */
const questions: readonly Question[] = [
  {
    text: {
      en: 'Did you get your full meal break today?',
      es: '¿Tuvo hoy su descanso completo para comer?',
    },
    choices: [
      { en: 'Yes', es: 'Sí' },
      { en: 'No', es: 'No' },
    ],
    isRequired: true,
  },
  {
    text: {
      en: 'Anything the next shift should know?',
      es: '¿Hay algo que deba saber el siguiente turno?',
    },
    isRequired: false,
  },
];
export const promptsIn = (language: Language): PunchPrompt[] =>
  questions.map(({ text, choices, isRequired }) => ({
    QuestionText: text[language],
    AnswerFieldType: choices ? answerTypes.CHOICE : answerTypes.TEXT,
    IsRequired: isRequired,
    HasDefinedValues: choices !== undefined,
    ...(choices && sandboxOnly({ DefinedValues: choices.map((one) => one[language]) })),
    PromptOnClockInEnabled: false,
    PromptOnClockOutEnabled: true,
    PromptOnBeginMealEnabled: false,
    PromptOnEndMealEnabled: false,
    PromptOnBeginBreakEnabled: false,
    PromptOnEndBreakEnabled: false,
    PromptOnTransferEnabled: false,
  }));

const hasText = (localized: Localized, text: string) => Object.values(localized).includes(text);
const questionOf = ({ QuestionText }: PromptAnswer) =>
  questions.find(({ text }) => hasText(text, QuestionText));
/**
 * Translates the questions and the chosen answers into the manager's language. Text that the
 * employee has typed isn't translated.
 */
export const answersIn = (language: Language, answers: readonly PromptAnswer[]): PromptAnswer[] =>
  answers.map((one) => {
    const { text, choices = [] } = questionOf(one) ?? {};
    const choice = choices.find((localized) => hasText(localized, one.AnswerData));
    return {
      ...one,
      ...(text && { QuestionText: text[language] }),
      ...(choice && { AnswerData: choice[language] }),
    };
  });
function isAnswered(question: Question, answers: readonly PromptAnswer[]): boolean {
  const isValid = ({ AnswerData }: PromptAnswer) =>
    question.choices
      ? question.choices.some((choice) => hasText(choice, AnswerData))
      : AnswerData.trim() !== '';
  return answers.some((answer) => questionOf(answer) === question && isValid(answer));
}

const longestNote = 100;
const longestWithoutMealMs = 5 * 3_600_000;

export function addPunch(punch: NewPunch, context: RequestContext): PunchWarning {
  const { book, source, language } = context;
  const person = ownPersonOf(context);
  const { TransactionType: type, PunchPromptAnswers: answers, EmployeeNote: note } = punch;
  const { status, lastPunch, shift } = book.punchStatusOf(person);
  if (note && note.length > longestNote) refuseBecause(context, texts.note);

  const currentPlace =
    lastPunch && !isAway(status) ? lastPunch : context.book.laborLevels.defaultPlaceOf(person);
  const workDetails = placeChosen(punch, currentPlace, context);

  const openQuestion = questions.find((one) => one.isRequired && !isAnswered(one, answers ?? []));
  if (type === CLOCK_OUT && openQuestion) refuseBecause(context, texts.question);

  const hasEaten = shift?.punches.some((one) => one.type === BEGIN_MEAL);
  const clockedInAt = shift?.punches[0]?.at;
  book.punch(person, {
    ...workDetails,
    type,
    source,
    ...(note && { note }),
    ...(answers && { answers }),
  });
  const neededMeal = clockedInAt !== undefined && book.now - clockedInAt > longestWithoutMealMs;
  return type === CLOCK_OUT && neededMeal && !hasEaten
    ? { Value: texts.noMeal[language] }
    : undefined;
}

/** Returns where a punch is booked. Without a choice, it stays where the employee was. */
export function placeChosen(
  chosenDetails: WorkDetails,
  detailsBefore: WorkDetails,
  { book, language }: RequestContext,
): WorkDetails {
  const { laborLevels } = book;
  const unit = chosenDetails.LaborLevelDetailID || detailsBefore.LaborLevelDetailID;
  const job = chosenDetails.JobCostingDetailID || detailsBefore.JobCostingDetailID;
  const distribution =
    chosenDetails.LaborDistributionDetailID || detailsBefore.LaborDistributionDetailID;
  const isKnown =
    (unit === unassigned || laborLevels.hasUnit(unit)) &&
    (job === unassigned || laborLevels.hasDetail(jobCostingLevel, job)) &&
    (distribution === unassigned || laborLevels.hasDetail(laborDistributionLevel, distribution));
  if (!isKnown) refuseBecause({ language }, texts.unit);
  return {
    LaborLevelDetailID: unit,
    JobCostingDetailID: job,
    LaborDistributionDetailID: distribution,
  };
}

/** Refuses a unit or job that has ended before this day. */
export function mustBeBookableOn(
  workDetails: WorkDetails,
  day: Day,
  { book, language }: RequestContext,
): void {
  const lastMoment = book.laborLevels.endOf(workDetails);
  if (lastMoment && dayIn(lastMoment) < day)
    refuse(serviceStatusCodes.INVALID_ORG_LEVELS_SELECTED, texts.ended[language]);
}
