import { area, currency, employerNumber, page, questions, radio, required, section, text, yesOrNo } from '../questions';

/** A question whose "yes" asks for the amount. */
const amountIf = (key: string, question: string) => [
  yesOrNo(key, question, { validationRules: required }),
  currency(`${key}_AMOUNT`, 'How much?', { hideExpression: `N:${key}`, validationRules: required }),
];

const ifAudited = { hideExpression: 'N:AUDITED', validationRules: required };

export const compliancePage = page(-2, 'COMPLIANCE', 'Compliance questions', [
  section(60, 'During the plan year', [
    questions(2, amountIf('LATE_CONTRIBUTIONS', 'Were any participant contributions late?'), {
      displayName: 'Contributions',
      helpLocation: 'learnMore',
      helpText: 'Small plans have **seven business days** from the payday on.',
    }),
    questions(2, amountIf('BOND', 'Is the plan insured against fraud?'), { displayName: 'Fidelity bond' }),
    questions(2, amountIf('FRAUD_LOSS', 'Did it lose money through fraud?'), { displayName: 'Losses' }),
  ]),
  section(61, 'Auditor', [
    questions(1, [yesOrNo('AUDITED', 'Was the plan audited?', { validationRules: required })]),
    questions(2, [
      text('AUDITOR_NAME', 'Name of the auditor', ifAudited),
      text('AUDITOR_EIN', 'Employer identification number', {
        ...ifAudited,
        maxLength: 10,
        validationRules: { ...required, ...employerNumber },
      }),
      radio('AUDIT_OPINION', 'Opinion', {
        ...ifAudited,
        responseTextMap: [
          { displayText: 'Unmodified', value: 'UNMODIFIED' },
          { displayText: 'Qualified', value: 'QUALIFIED' },
          { displayText: 'Adverse', value: 'ADVERSE' },
        ],
      }),
    ]),
  ]),
  section(62, 'Remarks', [questions(1, [area('REMARKS', 'What else the agency should know')])]),
]);
