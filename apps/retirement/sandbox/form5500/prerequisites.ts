import type {
  F5500FormType,
  PrerequisiteAnswers,
  PrerequisiteQuestion,
} from '../../src/form5500/records';

const yes = 'Yes';
const no = 'No';
const smallPlan = 100;
const optionsWithCorrect = (correct: string): PrerequisiteQuestion['options'] =>
  [yes, no].map((label) => ({ label, required: true, isCorrect: label === correct }));

/**
 * The questions that decide which return a plan has to file. The firm's own answers are the correct
 * ones.
 */
export const prerequisiteQuestions = (people: number): PrerequisiteQuestion[] => [
  {
    id: 'small-plan',
    name: 'isSmallPlan',
    label: `Did fewer than ${smallPlan} people have an account on the first day of the plan year?`,
    tooltip: 'Count everyone with money in the plan, **including former employees**.',
    options: optionsWithCorrect(people < smallPlan ? yes : no),
  },
  {
    id: 'simple-assets',
    name: 'hasSimpleAssets',
    label: 'Were all assets in funds that are valued every day?',
    options: optionsWithCorrect(yes),
    showWhen: { name: 'isSmallPlan', label: yes },
  },
  {
    id: 'insurance',
    name: 'hasInsurance',
    label: 'Did the plan have contracts with insurance carriers?',
    options: optionsWithCorrect(yes),
  },
];

export interface PrerequisiteOutcome {
  formType: F5500FormType;
  assetSchedule: 'H' | 'I';
  hasInsurance: boolean;
}
/** Returns undefined if an answer is missing. */
export function outcomeOf(answers: PrerequisiteAnswers): PrerequisiteOutcome | undefined {
  const isAnswered = ({ name, options, showWhen }: PrerequisiteQuestion) =>
    (showWhen && answers[showWhen.name] !== showWhen.label) ||
    options.some(({ label }) => label === answers[name]);
  if (!prerequisiteQuestions(0).every(isAnswered)) return undefined;
  const isSmall = answers['isSmallPlan'] === yes;
  return {
    formType: isSmall && answers['hasSimpleAssets'] === yes ? 'SHORT_FORM' : 'LONG_FORM',
    assetSchedule: isSmall ? 'I' : 'H',
    hasInsurance: answers['hasInsurance'] === yes,
  };
}
