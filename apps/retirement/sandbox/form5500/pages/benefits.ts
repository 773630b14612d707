import { groupingTypes } from '../../../src/form5500/records';
import {
  checkbox,
  checkboxes,
  currency,
  digits,
  employerNumber,
  integer,
  page,
  questions,
  required,
  section,
  text,
  yesOrNo,
} from '../questions';

export const benefitsPage = page(-1, 'BENEFITS', 'Benefits and coverage', [
  section(
    50,
    'Non-cash benefits',
    [questions(2, [currency('PAID_IN_KIND', 'Value of these benefits'), integer('PEOPLE_PAID_IN_KIND', 'Employees who received them')])],
    { summaryType: 'NOT_APPLICABLE_NO_EDIT' },
  ),
  section(
    51,
    'Employer stock',
    [questions(2, [integer('OWN_SHARES', 'Shares held by the plan'), currency('OWN_SHARES_VALUE', 'Value of these shares')])],
    { summaryType: 'NOT_APPLICABLE' },
  ),
  section(
    52,
    'Assets moved to another plan',
    [
      checkboxes('In this plan year', [checkbox('PLAN_TRANSFER', 'Assets were moved to another plan')]),
      questions(
        1,
        [
          text('PLAN_NAME_1', 'Name of the other plan', { maxLength: 140, validationRules: required }),
          text('PLAN_NAME_2', ' ', { maxLength: 10, placeholder: '12-3456789', validationRules: { ...required, ...employerNumber } }),
          text('PLAN_NUMBER_2', 'Its number', { maxLength: 3, validationRules: { ...required, ...digits(3) } }),
          currency('ASSETS_MOVED', 'What was moved', { validationRules: required }),
        ],
        { displayName: 'To which plan' },
      ),
    ],
    { action: [{ type: 'PLAN_TRANSFER', anchor: 'PLAN_TRANSFER', targets: [groupingTypes.questions] }] },
  ),
  section(53, 'Who is covered', [
    {
      componentType: groupingTypes.requirements,
      questions: [
        checkbox('COVERED_BY_RATIO', 'Enough lower-paid employees participate', {
          displayName: 'Which rules on coverage does the plan meet?',
          summaryDisplayName: 'Rules that are met',
        }),
        checkbox('COVERED_BY_AVERAGE', 'Their average benefits are high enough'),
        checkbox('COVERED_BY_DESIGN', 'The plan’s design makes tests unnecessary'),
      ],
    },
    questions(1, [yesOrNo('COVERS_ALL', 'Can everyone who is old enough participate?', { validationRules: required })]),
  ]),
]);
