/*
 * Declares the yes-or-no questions on compliance, the details about an audit, and the remarks.
 * Follow-up questions depend on an earlier answer through a `hideExpression` that holds the key of
 * that answer, so a key and the expressions naming it must change together.
 */
import {
  currencyQuestion,
  employerNumberRule,
  formPage,
  formSection,
  questionGrouping,
  radioQuestion,
  requiredRule,
  textAreaQuestion,
  textQuestion,
  yesOrNo,
} from '../questions';

/** A yes-or-no question. After a "yes", the amount is required. */
const amountIf = (key: string, question: string) => [
  yesOrNo(key, question, { validationRules: requiredRule }),
  currencyQuestion(`${key}_AMOUNT`, 'How much?', {
    hideExpression: `N:${key}`,
    validationRules: requiredRule,
  }),
];

/**
 * Shared by the questions that only matter after an audit. A question that needs more rules must
 * repeat `requiredRule` after spreading this, as `AUDITOR_EIN` does: its own `validationRules`
 * replaces the one from here and isn't merged with it.
 */
const ifAudited = { hideExpression: 'N:AUDITED', validationRules: requiredRule };

/**
 * Each call of `amountIf` adds two questions: 'BOND' gives `BOND` and `BOND_AMOUNT`, and the
 * second is hidden by `N:BOND`. That pair fills the two columns of its grouping.
 */
export const compliancePage = formPage(-2, 'COMPLIANCE', 'Compliance questions', [
  formSection(60, 'During the plan year', [
    questionGrouping(
      2,
      amountIf('LATE_CONTRIBUTIONS', 'Were any participant contributions late?'),
      {
        displayName: 'Contributions',
        helpLocation: 'learnMore',
        helpText: 'Small plans have **seven business days** from the payday on.',
      },
    ),
    questionGrouping(2, amountIf('BOND', 'Is the plan insured against fraud?'), {
      displayName: 'Fidelity bond',
    }),
    questionGrouping(2, amountIf('FRAUD_LOSS', 'Did it lose money through fraud?'), {
      displayName: 'Losses',
    }),
  ]),
  formSection(61, 'Auditor', [
    questionGrouping(1, [
      yesOrNo('AUDITED', 'Was the plan audited?', { validationRules: requiredRule }),
    ]),
    questionGrouping(2, [
      textQuestion('AUDITOR_NAME', 'Name of the auditor', ifAudited),
      textQuestion('AUDITOR_EIN', 'Employer identification number', {
        ...ifAudited,
        maxLength: 10,
        validationRules: { ...requiredRule, ...employerNumberRule },
      }),
      radioQuestion('AUDIT_OPINION', 'Opinion', {
        ...ifAudited,
        responseTextMap: [
          { displayText: 'Unmodified', value: 'UNMODIFIED' },
          { displayText: 'Qualified', value: 'QUALIFIED' },
          { displayText: 'Adverse', value: 'ADVERSE' },
        ],
      }),
    ]),
  ]),
  formSection(62, 'Remarks', [
    questionGrouping(1, [textAreaQuestion('REMARKS', 'What else the agency should know')]),
  ]),
]);
