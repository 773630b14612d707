/*
 * Declares the questions on non-cash benefits, employer stock, assets moved to another plan and
 * coverage. Nothing is computed here: nested calls to the helpers of `../questions` build the page
 * once, when the module loads. Other parts refer to its questions by key, so the keys are more
 * than labels.
 */
import { groupingTypes } from '../../../src/form5500/records';
import {
  checkboxGrouping,
  checkboxQuestion,
  currencyQuestion,
  digitsRule,
  employerNumberRule,
  formPage,
  formSection,
  integerQuestion,
  questionGrouping,
  requiredRule,
  textQuestion,
  yesOrNo,
} from '../questions';

/**
 * `ASSETS_MOVED` is also a term in the formula of `EXPECTED_ASSETS` on the finances page, so
 * renaming it here means changing that formula. The action of section 52 ties the `PLAN_TRANSFER`
 * checkbox to groupings of the type `groupingTypes.questions`, which makes the type of the
 * grouping below it matter. `PLAN_NAME_2` is checked as an employer number: the ten characters of
 * its limit just fit the nine digits and the hyphen of its placeholder. The first grouping on
 * coverage is written out as an object because it needs its own component type.
 */
export const benefitsPage = formPage(-1, 'BENEFITS', 'Benefits and coverage', [
  formSection(
    50,
    'Non-cash benefits',
    [
      questionGrouping(2, [
        currencyQuestion('PAID_IN_KIND', 'Value of these benefits'),
        integerQuestion('PEOPLE_PAID_IN_KIND', 'Employees who received them'),
      ]),
    ],
    { summaryType: 'NOT_APPLICABLE_NO_EDIT' },
  ),
  formSection(
    51,
    'Employer stock',
    [
      questionGrouping(2, [
        integerQuestion('OWN_SHARES', 'Shares held by the plan'),
        currencyQuestion('OWN_SHARES_VALUE', 'Value of these shares'),
      ]),
    ],
    { summaryType: 'NOT_APPLICABLE' },
  ),
  formSection(
    52,
    'Assets moved to another plan',
    [
      checkboxGrouping('In this plan year', [
        checkboxQuestion('PLAN_TRANSFER', 'Assets were moved to another plan'),
      ]),
      questionGrouping(
        1,
        [
          textQuestion('PLAN_NAME_1', 'Name of the other plan', {
            maxLength: 140,
            validationRules: requiredRule,
          }),
          textQuestion('PLAN_NAME_2', ' ', {
            maxLength: 10,
            placeholder: '12-3456789',
            validationRules: { ...requiredRule, ...employerNumberRule },
          }),
          textQuestion('PLAN_NUMBER_2', 'Its number', {
            maxLength: 3,
            validationRules: { ...requiredRule, ...digitsRule(3) },
          }),
          currencyQuestion('ASSETS_MOVED', 'What was moved', { validationRules: requiredRule }),
        ],
        { displayName: 'To which plan' },
      ),
    ],
    {
      action: [
        { type: 'PLAN_TRANSFER', anchor: 'PLAN_TRANSFER', targets: [groupingTypes.questions] },
      ],
    },
  ),
  formSection(53, 'Who is covered', [
    {
      componentType: groupingTypes.requirements,
      questions: [
        checkboxQuestion('COVERED_BY_RATIO', 'Enough lower-paid employees participate', {
          displayName: 'Which rules on coverage does the plan meet?',
          summaryDisplayName: 'Rules that are met',
        }),
        checkboxQuestion('COVERED_BY_AVERAGE', 'Their average benefits are high enough'),
        checkboxQuestion('COVERED_BY_DESIGN', 'The plan’s design makes tests unnecessary'),
      ],
    },
    questionGrouping(1, [
      yesOrNo('COVERS_ALL', 'Can everyone who is old enough participate?', {
        validationRules: requiredRule,
      }),
    ]),
  ]),
]);
