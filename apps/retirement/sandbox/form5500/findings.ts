import { isDay } from '@vandrel/core/day';
import { compact, groupBy, uniq } from 'es-toolkit';
import { controlTypes, type Finding, type FormPage } from '../../src/form5500/records';
import { figureIn } from '../../src/form5500/values';
import type { AnswerBook, AnswerPlace } from './answers';
import { isKept, type PlacedQuestion, questionsByKey } from './questionnaire';

/** The answers and facts that a rule can check. */
interface RuleFacts {
  text(key: string): string;
  figure(key: string): number;
  filingYear: number;
  hasAuditorsReport: boolean;
}
interface Rule extends Pick<Finding, 'fallbackMessage' | 'isReviewError' | 'isAttachmentsError'> {
  message?: string | ((facts: RuleFacts) => string);
  code: string;
  severity: 'error' | 'stop' | 'warning';
  /**
   * The questions that the rule checks. It runs wherever the first one is asked, and is skipped
   * while one of them is hidden.
   */
  keys: readonly [string, ...string[]];
  isBroken(facts: RuleFacts): boolean;
}

const isInYear = (day: string, year: number) => !day || day.startsWith(`${year}-`);
const dollars = new Intl.NumberFormat('en-US', { style: 'currency', currency: 'USD' }).format;
const differ = (one: number, other: number) => Math.abs(one - other) >= 0.005;
/** Higher fees are unusual. A part of the assets: 0.02 is 2 percent. */
const usualFees = 0.02;
/** From this amount in dollars, a service provider needs an identification number. */
const reportedPay = 5000;

export const rules: readonly Rule[] = [
  {
    code: 'P-110',
    severity: 'error',
    keys: ['PLAN_YEAR_BEGIN', 'PLAN_YEAR_END'],
    message: 'The plan year must begin in the year of this return, and end after its first day.',
    isBroken: ({ text, filingYear }) =>
      !isInYear(text('PLAN_YEAR_BEGIN'), filingYear) ||
      (text('PLAN_YEAR_END') !== '' && text('PLAN_YEAR_END') <= text('PLAN_YEAR_BEGIN')),
  },
  {
    code: 'P-150',
    severity: 'error',
    keys: ['PEOPLE_WITH_ACCOUNT', 'PEOPLE_END'],
    message: 'There are more people with an account than people in the plan.',
    isBroken: ({ figure }) => figure('PEOPLE_WITH_ACCOUNT') > figure('PEOPLE_END'),
  },
  {
    code: 'A-200',
    severity: 'warning',
    keys: ['CONTRACT_END'],
    message: 'The contract year of this carrier should end in the year of this return.',
    isBroken: ({ text, filingYear }) => !isInYear(text('CONTRACT_END'), filingYear),
  },
  {
    code: 'C-310',
    severity: 'warning',
    keys: ['PROVIDER_EIN', 'PROVIDER_PAID'],
    message: 'Anyone paid $5,000 or more needs an employer identification number.',
    isBroken: ({ text, figure }) => figure('PROVIDER_PAID') >= reportedPay && !text('PROVIDER_EIN'),
  },
  {
    code: 'F-400',
    severity: 'stop',
    keys: ['NET_ASSETS_END', 'INCOME', 'EXPENSES'],
    message: ({ figure }) => {
      const over = figure('EXPECTED_ASSETS') - figure('NET_ASSETS_END');
      return `With this income and these expenses, the plan would own ${dollars(Math.abs(over))} ${over > 0 ? 'more' : 'less'} than it does on the last day. Compare “Result of the year”.`;
    },
    isReviewError: true,
    isBroken: ({ figure }) => differ(figure('NET_ASSETS_END'), figure('EXPECTED_ASSETS')),
  },
  {
    code: 'F-410',
    severity: 'error',
    keys: ['FUNDS_END', 'HOLDINGS'],
    fallbackMessage: 'The investments don’t add up to the assets.',
    isBroken: ({ figure }) => differ(figure('FUNDS_END'), figure('HOLDINGS')),
  },
  {
    code: 'F-430',
    severity: 'warning',
    keys: ['FEES_PAID'],
    message: 'The plan’s administration costs are unusually high. Check the amount.',
    isBroken: ({ figure }) => figure('FEES_PAID') > usualFees * figure('ASSETS_END'),
  },
  {
    code: 'R-500',
    severity: 'error',
    keys: ['FINAL_RETURN', 'NET_ASSETS_END'],
    message: 'This can’t be the last return while the plan still has assets.',
    isReviewError: true,
    isBroken: ({ text, figure }) => text('FINAL_RETURN') === 'Y' && figure('NET_ASSETS_END') > 0,
  },
  {
    code: 'Q-600',
    severity: 'warning',
    keys: ['BOND'],
    message:
      'Nearly every plan needs insurance against fraud. For exceptions, see https://filing.example.gov/bonds',
    isBroken: ({ text }) => text('BOND') === 'N',
  },
  {
    code: 'Q-610',
    severity: 'error',
    keys: ['AUDIT_OPINION'],
    message: 'Attach the auditor’s report.',
    isAttachmentsError: true,
    isBroken: ({ hasAuditorsReport }) => !hasAuditorsReport,
  },
];

const isReadable = ({ question }: PlacedQuestion, answer: string) => {
  const { controlType, validationRules = {} } = question;
  const isOf = (type: string) => controlType.startsWith(type);
  if (isOf(controlTypes.date) && !isDay(answer)) return false;
  if ((isOf(controlTypes.currency) || isOf(controlTypes.integer)) && figureIn(answer) === undefined)
    return false;
  return Object.entries(validationRules).every(
    ([rule, [pattern]]) => !rule.startsWith('pattern') || new RegExp(pattern).test(answer),
  );
};

const maxNamedQuestions = 4;
/**
 * Returns the problems in a return. Each carrier and row has its own error code, so that findings
 * can be told apart.
 */
export function findingsIn(
  answers: AnswerBook,
  pages: readonly FormPage[],
  more: Pick<RuleFacts, 'filingYear' | 'hasAuditorsReport'>,
): Omit<Finding, 'warningCleared'>[] {
  const isAsked = (placed: PlacedQuestion, place: AnswerPlace) =>
    pages.includes(placed.page) && !answers.isHidden(placed, place);
  const findingAbout = (
    keys: readonly string[],
    place: AnswerPlace,
    { code, ...finding }: Partial<Finding> & { code: string; severity: string },
  ): Finding => {
    const places = keys.map((key) => questionsByKey[key]!);
    return {
      errorCode: [code, place.carrier, place.row].filter(Boolean).join(':'),
      ...finding,
      ...place,
      sectionIds: uniq(places.map(({ section }) => section.sectionId)),
      pageIds: uniq(places.map(({ page }) => page.pageId)),
      // If an attachment is missing, no answer is wrong.
      answerKeys: finding.isAttachmentsError ? [] : [...keys],
    };
  };

  const askedQuestions = Object.values(questionsByKey)
    .filter(isKept)
    .flatMap((placed) => answers.placesOf(placed).map((place) => ({ placed, place })))
    .filter(({ placed, place }) => isAsked(placed, place))
    .map(({ placed, place }) => ({
      placed,
      place,
      answer: answers.text(placed.question.answerKey, place),
    }));
  const missing = askedQuestions.filter(
    ({ placed: { question }, answer }) => !answer && question.validationRules?.['required'],
  );
  const unreadable = askedQuestions.filter(
    ({ placed, answer }) => answer && !isReadable(placed, answer),
  );
  const missingBySection = groupBy(
    missing,
    ({ placed, place }) => `${placed.section.sectionId}:${place.carrier}:${place.row}`,
  );

  return [
    ...Object.values(missingBySection).map((missingInSection) => {
      const { placed, place } = missingInSection[0]!;
      const { sectionId, displayName } = placed.section;
      const questions = missingInSection.map((one) => one.placed.question);
      const names = compact(questions.map((question) => question.displayName?.trim()));
      const canNameAll = names.length === questions.length && names.length <= maxNamedQuestions;
      const missed = canNameAll ? names.join(', ') : `${questions.length} answers`;
      const keys = questions.map(({ answerKey }) => answerKey);
      return findingAbout(keys, place, {
        code: `M-${sectionId}`,
        severity: 'error',
        message: `“${displayName}” isn’t complete. Still missing: ${missed}.`,
      });
    }),
    ...unreadable.map(({ placed: { question }, place }) =>
      findingAbout([question.answerKey], place, {
        code: `U-${question.questionId}`,
        severity: 'unprocessable',
        message: `“${question.displayName?.trim() || question.answerKey}” can’t be read as it is written.`,
      }),
    ),
    ...rules.flatMap(({ keys, isBroken, message, ...rule }) =>
      answers.placesOf(questionsByKey[keys[0]]!).flatMap((place) => {
        if (!keys.every((key) => isAsked(questionsByKey[key]!, place))) return [];
        const facts: RuleFacts = {
          ...more,
          text: (key) => answers.text(key, place),
          figure: (key) => answers.figure(key, place),
        };
        if (!isBroken(facts)) return [];
        const text = typeof message === 'function' ? message(facts) : message;
        return [findingAbout(keys, place, { ...rule, ...(text && { message: text }) })];
      }),
    ),
  ];
}
