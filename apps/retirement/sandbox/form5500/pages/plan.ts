import { groupingTypes } from '../../../src/form5500/records';
import {
  checkbox,
  checkboxes,
  code,
  date,
  digits,
  employerNumber,
  integer,
  page,
  phone,
  questions,
  radio,
  required,
  section,
  text,
  yesOrNo,
  zip,
} from '../questions';

/** What a plan is like, by the codes of the agency. */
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

const address = (key: string) =>
  questions(
    2,
    [
      text(`${key}_STREET`, 'Street', { validationRules: required }),
      text(`${key}_CITY`, 'City', { validationRules: required }),
      text(`${key}_STATE`, 'State', {
        maxLength: 2,
        placeholder: 'OH',
        validationRules: { ...required, patternState: ['^[A-Z]{2}$', 'Write the state with its two letters.'] },
      }),
      ...zip(`${key}_ZIP`, { validationRules: { ...required, ...digits(5) } }),
    ],
    { displayName: 'Address' },
  );

export const planPage = page(1, 'PLAN_INFORMATION', 'Plan information', [
  section(10, 'Return for the plan year', [questions(1, [text('FILING_YEAR', undefined, { doNotPersist: true })])], {
    componentType: 'BOLD_HEADER_SECTION',
    summaryType: 'NO_EDIT',
  }),
  section(11, 'Kind of return', [
    questions(
      2,
      [
        date('PLAN_YEAR_BEGIN', 'First day', { validationRules: required }),
        date('PLAN_YEAR_END', 'Last day', { validationRules: required }),
      ],
      { displayName: 'Plan year', divider: true },
    ),
    checkboxes('This return is', [
      checkbox('FIRST_RETURN', 'the first one of this plan'),
      checkbox('FINAL_RETURN', 'the last one of this plan'),
      checkbox('AMENDED_RETURN', 'a correction of one that was filed'),
      checkbox('SHORT_YEAR', 'for less than twelve months'),
    ]),
    questions(1, [
      radio('EXTENSION', 'Extension', {
        tooltip: 'Request an extension **before** the return is due.',
        responseTextMap: [
          { displayText: 'None', value: 'NONE' },
          { displayText: 'Automatic', value: 'AUTOMATIC' },
          { displayText: 'Special', value: 'SPECIAL' },
        ],
      }),
      text('SPECIAL_EXTENSION', 'Which special extension?', { hideExpression: '!SPECIAL:EXTENSION', validationRules: required }),
    ]),
  ]),
  section(12, 'Plan', [
    questions(
      2,
      [
        text('PLAN_NAME', 'Name of the plan', { maxLength: 140, validationRules: required }),
        text('PLAN_NUMBER', 'Plan number', { maxLength: 3, validationRules: { ...required, ...digits(3) } }),
        date('PLAN_EFFECTIVE_DATE', 'In effect since', { validationRules: required }),
      ],
      {
        displayName: 'Name and number',
        helpLocation: 'learnMore',
        helpText: 'The first pension plan of a sponsor has the number **001**, the next one 002. It keeps its number for good.',
      },
    ),
    questions(
      1,
      [
        yesOrNo('PLAN_CHANGED', 'Did its name or number change since the last return?', { summaryDisplayName: 'New name or number' }),
        text('FORMER_PLAN_NAME', 'Former name', { maxLength: 140, hideExpression: 'N:PLAN_CHANGED', validationRules: required }),
      ],
      { summaryDisplayName: 'Since the last return' },
    ),
  ]),
  section(13, 'Plan sponsor', [
    questions(
      2,
      [
        text('SPONSOR_NAME', 'Name of the employer', { validationRules: required }),
        text('SPONSOR_TRADE_NAME', 'Trade name'),
        text('SPONSOR_EIN', 'Employer identification number', { maxLength: 10, validationRules: { ...required, ...employerNumber } }),
        text('BUSINESS_CODE', 'Business code', {
          maxLength: 6,
          tooltip: 'Six digits for the employer’s main business. Retail bakeries have 311811.',
          validationRules: { ...required, ...digits(6) },
        }),
      ],
      { displayName: 'Employer' },
    ),
    address('SPONSOR'),
    phone('SPONSOR_PHONE', 'Phone'),
    questions(1, [
      yesOrNo('SPONSOR_CHANGED', 'Did the employer’s name or number change since the last return?', {
        summaryDisplayName: 'New name or number',
      }),
    ]),
  ]),
  section(
    14,
    'Plan administrator',
    [
      checkboxes(undefined, [checkbox('ADMIN_SAME_AS_SPONSOR', 'The plan’s sponsor is also its administrator')]),
      questions(
        2,
        [
          text('ADMIN_NAME', 'Name of the administrator', { validationRules: required }),
          text('ADMIN_EIN', 'Employer identification number', { maxLength: 10, validationRules: { ...required, ...employerNumber } }),
        ],
        { displayName: 'Administrator' },
      ),
      address('ADMIN'),
      phone('ADMIN_PHONE', 'Phone'),
    ],
    { action: [{ type: 'SAME_AS_SPONSOR', anchor: 'ADMIN_SAME_AS_SPONSOR', target: 'ADMIN_NAME' }] },
  ),
  section(15, 'People in the plan', [
    questions(
      2,
      [
        integer('PEOPLE_BEGIN', 'On the first day of the plan year', { validationRules: required }),
        integer('PEOPLE_ACTIVE', 'Still employed on its last day', { validationRules: required }),
        integer('PEOPLE_RETIRED', 'Retired and receiving benefits', { validationRules: required }),
        integer('PEOPLE_ENTITLED', 'Former employees with benefits due later', { validationRules: required }),
        integer('PEOPLE_SUBTOTAL', 'Together', { calcExpression: 'calc:PEOPLE_ACTIVE + PEOPLE_RETIRED + PEOPLE_ENTITLED' }),
        integer('PEOPLE_HEIRS', 'Beneficiaries of deceased participants', { validationRules: required }),
        integer('PEOPLE_END', 'All on the last day', { calcExpression: 'calc:PEOPLE_SUBTOTAL + PEOPLE_HEIRS' }),
        integer('PEOPLE_WITH_ACCOUNT', 'With money in an account', { validationRules: required }),
      ],
      { displayName: 'Number of people' },
    ),
  ]),
  section(16, 'What the plan is like', [
    {
      componentType: `${groupingTypes.codes}_3`,
      displayName: 'Codes of its features',
      summaryDisplayName: 'Features',
      helpText: 'Choose **every** code that applies. The plan document lists its features.',
      helpLocation: 'bottom',
      questions: [
        code('BENEFIT_CODE_P', 'Feature', {
          multRowKey: 'PENSION_CODES',
          responseTextMap: features.map(([value, name]) => ({ value, displayText: `${value} ${name}` })),
        }),
      ],
    },
  ]),
]);
