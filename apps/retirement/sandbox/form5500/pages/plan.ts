/*
 * Declares the questions on the return itself, the plan, its sponsor and administrator, the number
 * of people and the plan's features. The page is built once, when the module loads, by nested
 * calls to the helpers of `../questions`, and `address` serves both the sponsor and the
 * administrator. Questions refer to each other by keys inside texts: a `hideExpression` names the
 * answer that hides a question, a `calcExpression` names the terms of a sum, and the
 * administrator's section has an action with an anchor and a target. A renamed key has to be
 * changed in those texts as well.
 */
import { groupingTypes } from '../../../src/form5500/records';
import {
  checkboxGrouping,
  checkboxQuestion,
  codeQuestion,
  dateQuestion,
  digitsRule,
  employerNumberRule,
  formPage,
  formSection,
  integerQuestion,
  phoneGrouping,
  questionGrouping,
  radioQuestion,
  requiredRule,
  textQuestion,
  yesOrNo,
  zipQuestions,
} from '../questions';

/** The features of a plan, by the codes of the agency. */
const features = [
  ['2E', 'Profit sharing'],
  ['2F', 'Participants answer for their own investments'],
  ['2G', 'Participants direct all of their investments'],
  ['2J', 'Participants contribute from their pay (401(k))'],
  ['2K', 'The employer matches contributions'],
  ['2S', 'Participants are enrolled automatically'],
  ['2T', 'There is a default investment'],
  ['3B', 'It also covers self-employed people'],
  ['3D', 'It uses a preapproved plan document'],
  ['3H', 'Its sponsor belongs to a group of companies'],
] as const;

/**
 * The key is a prefix and has to differ from call to call, or two addresses would share their
 * questions: 'SPONSOR' gives `SPONSOR_STREET`, `SPONSOR_CITY` and `SPONSOR_STATE`, and passes
 * `SPONSOR_ZIP` on to `zipQuestions`. That helper returns several questions, hence the spread. A
 * question takes a single `validationRules` object, so the pattern for the state is put next to
 * `requiredRule` and would otherwise take its place. 'OH' matches that pattern, while 'oh'
 * doesn't, since only capitals are allowed. The second item of `patternState` is the message that
 * goes with the pattern.
 */
const address = (key: string) =>
  questionGrouping(
    2,
    [
      textQuestion(`${key}_STREET`, 'Street', { validationRules: requiredRule }),
      textQuestion(`${key}_CITY`, 'City', { validationRules: requiredRule }),
      textQuestion(`${key}_STATE`, 'State', {
        maxLength: 2,
        placeholder: 'OH',
        validationRules: {
          ...requiredRule,
          patternState: ['^[A-Z]{2}$', 'Write the state with its two letters.'],
        },
      }),
      ...zipQuestions(`${key}_ZIP`, { validationRules: { ...requiredRule, ...digitsRule(5) } }),
    ],
    { displayName: 'Address' },
  );

/**
 * The sums on people run in two steps: 40 active, 3 retired and 7 entitled people give a
 * `PEOPLE_SUBTOTAL` of 50, and 2 heirs bring `PEOPLE_END` to 52. `PEOPLE_BEGIN` and
 * `PEOPLE_WITH_ACCOUNT` stay out of both. `SPECIAL_EXTENSION` is hidden unless `EXTENSION` is
 * SPECIAL, so that value must be spelled alike in the expression and in the list of choices.
 * `FORMER_PLAN_NAME` is required, but a "no" to `PLAN_CHANGED` hides it. Each feature keeps its
 * bare code as the value and shows it with the name, as in '2E Profit sharing'.
 */
export const planPage = formPage(1, 'PLAN_INFORMATION', 'Plan information', [
  formSection(
    10,
    'Return for the plan year',
    [questionGrouping(1, [textQuestion('FILING_YEAR', undefined, { doNotPersist: true })])],
    {
      componentType: 'BOLD_HEADER_SECTION',
      summaryType: 'NO_EDIT',
    },
  ),
  formSection(11, 'Kind of return', [
    questionGrouping(
      2,
      [
        dateQuestion('PLAN_YEAR_BEGIN', 'First day', { validationRules: requiredRule }),
        dateQuestion('PLAN_YEAR_END', 'Last day', { validationRules: requiredRule }),
      ],
      { displayName: 'Plan year', divider: true },
    ),
    checkboxGrouping('This return is', [
      checkboxQuestion('FIRST_RETURN', 'the first one of this plan'),
      checkboxQuestion('FINAL_RETURN', 'the last one of this plan'),
      checkboxQuestion('AMENDED_RETURN', 'a correction of one that was filed'),
      checkboxQuestion('SHORT_YEAR', 'for less than twelve months'),
    ]),
    questionGrouping(1, [
      radioQuestion('EXTENSION', 'Extension', {
        tooltip: 'Request an extension **before** the return is due.',
        responseTextMap: [
          { displayText: 'None', value: 'NONE' },
          { displayText: 'Automatic', value: 'AUTOMATIC' },
          { displayText: 'Special', value: 'SPECIAL' },
        ],
      }),
      textQuestion('SPECIAL_EXTENSION', 'Which special extension?', {
        hideExpression: '!SPECIAL:EXTENSION',
        validationRules: requiredRule,
      }),
    ]),
  ]),
  formSection(12, 'Plan', [
    questionGrouping(
      2,
      [
        textQuestion('PLAN_NAME', 'Name of the plan', {
          maxLength: 140,
          validationRules: requiredRule,
        }),
        textQuestion('PLAN_NUMBER', 'Plan number', {
          maxLength: 3,
          validationRules: { ...requiredRule, ...digitsRule(3) },
        }),
        dateQuestion('PLAN_EFFECTIVE_DATE', 'In effect since', { validationRules: requiredRule }),
      ],
      {
        displayName: 'Name and number',
        helpLocation: 'learnMore',
        helpText:
          'The first pension plan of a sponsor has the number **001**, the next one 002. It keeps its number for good.',
      },
    ),
    questionGrouping(
      1,
      [
        yesOrNo('PLAN_CHANGED', 'Did its name or number change since the last return?', {
          summaryDisplayName: 'New name or number',
        }),
        textQuestion('FORMER_PLAN_NAME', 'Former name', {
          maxLength: 140,
          hideExpression: 'N:PLAN_CHANGED',
          validationRules: requiredRule,
        }),
      ],
      { summaryDisplayName: 'Since the last return' },
    ),
  ]),
  formSection(13, 'Plan sponsor', [
    questionGrouping(
      2,
      [
        textQuestion('SPONSOR_NAME', 'Name of the employer', { validationRules: requiredRule }),
        textQuestion('SPONSOR_TRADE_NAME', 'Trade name'),
        textQuestion('SPONSOR_EIN', 'Employer identification number', {
          maxLength: 10,
          validationRules: { ...requiredRule, ...employerNumberRule },
        }),
        textQuestion('BUSINESS_CODE', 'Business code', {
          maxLength: 6,
          tooltip: 'Six digits for the employer’s main business. Retail bakeries have 311811.',
          validationRules: { ...requiredRule, ...digitsRule(6) },
        }),
      ],
      { displayName: 'Employer' },
    ),
    address('SPONSOR'),
    phoneGrouping('SPONSOR_PHONE', 'Phone'),
    questionGrouping(1, [
      yesOrNo(
        'SPONSOR_CHANGED',
        'Did the employer’s name or number change since the last return?',
        {
          summaryDisplayName: 'New name or number',
        },
      ),
    ]),
  ]),
  formSection(
    14,
    'Plan administrator',
    [
      checkboxGrouping(undefined, [
        checkboxQuestion('ADMIN_SAME_AS_SPONSOR', 'The plan’s sponsor is also its administrator'),
      ]),
      questionGrouping(
        2,
        [
          textQuestion('ADMIN_NAME', 'Name of the administrator', {
            validationRules: requiredRule,
          }),
          textQuestion('ADMIN_EIN', 'Employer identification number', {
            maxLength: 10,
            validationRules: { ...requiredRule, ...employerNumberRule },
          }),
        ],
        { displayName: 'Administrator' },
      ),
      address('ADMIN'),
      phoneGrouping('ADMIN_PHONE', 'Phone'),
    ],
    {
      action: [{ type: 'SAME_AS_SPONSOR', anchor: 'ADMIN_SAME_AS_SPONSOR', target: 'ADMIN_NAME' }],
    },
  ),
  formSection(15, 'People in the plan', [
    questionGrouping(
      2,
      [
        integerQuestion('PEOPLE_BEGIN', 'On the first day of the plan year', {
          validationRules: requiredRule,
        }),
        integerQuestion('PEOPLE_ACTIVE', 'Still employed on its last day', {
          validationRules: requiredRule,
        }),
        integerQuestion('PEOPLE_RETIRED', 'Retired and receiving benefits', {
          validationRules: requiredRule,
        }),
        integerQuestion('PEOPLE_ENTITLED', 'Former employees with benefits due later', {
          validationRules: requiredRule,
        }),
        integerQuestion('PEOPLE_SUBTOTAL', 'Together', {
          calcExpression: 'calc:PEOPLE_ACTIVE + PEOPLE_RETIRED + PEOPLE_ENTITLED',
        }),
        integerQuestion('PEOPLE_HEIRS', 'Beneficiaries of deceased participants', {
          validationRules: requiredRule,
        }),
        integerQuestion('PEOPLE_END', 'All on the last day', {
          calcExpression: 'calc:PEOPLE_SUBTOTAL + PEOPLE_HEIRS',
        }),
        integerQuestion('PEOPLE_WITH_ACCOUNT', 'With money in an account', {
          validationRules: requiredRule,
        }),
      ],
      { displayName: 'Number of people' },
    ),
  ]),
  formSection(16, 'What the plan is like', [
    {
      componentType: `${groupingTypes.codes}_3`,
      displayName: 'Codes of its features',
      summaryDisplayName: 'Features',
      helpText: 'Choose **every** code that applies. The plan document lists its features.',
      helpLocation: 'bottom',
      questions: [
        codeQuestion('BENEFIT_CODE_P', 'Feature', {
          multRowKey: 'PENSION_CODES',
          responseTextMap: features.map(([value, name]) => ({
            value,
            displayText: `${value} ${name}`,
          })),
        }),
      ],
    },
  ]),
]);
