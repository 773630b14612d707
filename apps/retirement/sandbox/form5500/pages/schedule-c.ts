/*
 * Declares a page with one required question about indirect payments and a section that repeats
 * for each service provider. The answers about a provider belong to a row under the key
 * `SERVICE_PROVIDERS`, and follow-up questions in the row depend on earlier ones through their
 * `hideExpression`.
 */
import { scheduleKeys } from '../../../src/form5500/records';
import {
  currencyQuestion,
  employerNumberRule,
  formPage,
  formSection,
  multiRowSection,
  questionGrouping,
  radioQuestion,
  requiredRule,
  textQuestion,
  yesOrNo,
} from '../questions';

/**
 * The questions on payments by others form a chain. A "no" to `PROVIDER_INDIRECT` hides
 * `ELIG_IND_SERV_PROV_C`, and the answer to that one picks the amount: "yes" hides
 * `INDIR_AMT_NON_ELIG_SERV_PROV_C`, and "no" hides `INDIR_AMT_ELIG_SERV_PROV_C`. The two
 * expressions are opposites, so once it is answered, just one of the amounts is left; changing one
 * expression means changing the other. `PROVIDER_EIN` has a format but no `requiredRule`, unlike
 * the name and the amount paid by the plan.
 */
export const scheduleCPage = formPage(3, scheduleKeys.c, 'Schedule C', [
  formSection(30, 'Who is left out', [
    questionGrouping(1, [
      yesOrNo(
        'PROVIDERS_LEFT_OUT',
        'Did anyone receive only indirect payments that were disclosed to the plan?',
        {
          validationRules: requiredRule,
        },
      ),
    ]),
  ]),
  multiRowSection(
    31,
    'Service providers',
    'SERVICE_PROVIDERS',
    [
      questionGrouping(
        2,
        [
          textQuestion('PROVIDER_NAME', 'Name', { validationRules: requiredRule }),
          radioQuestion('PROVIDER_SERVICE', 'Service', {
            responseTextMap: [
              { displayText: 'Records', value: 'RECORDS' },
              { displayText: 'Advice', value: 'ADVICE' },
              { displayText: 'Audit', value: 'AUDIT' },
            ],
          }),
          textQuestion('PROVIDER_EIN', 'Employer identification number', {
            maxLength: 10,
            validationRules: employerNumberRule,
          }),
          currencyQuestion('PROVIDER_PAID', 'Paid by the plan', { validationRules: requiredRule }),
        ],
        { displayName: 'Provider', divider: true },
      ),
      questionGrouping(
        2,
        [
          yesOrNo('PROVIDER_INDIRECT', 'Did others pay them too?'),
          yesOrNo('ELIG_IND_SERV_PROV_C', 'Was this disclosed to the plan beforehand?', {
            hideExpression: 'N:PROVIDER_INDIRECT',
          }),
          currencyQuestion('INDIR_AMT_ELIG_SERV_PROV_C', 'What they told of', {
            hideExpression: 'N:ELIG_IND_SERV_PROV_C',
          }),
          currencyQuestion('INDIR_AMT_NON_ELIG_SERV_PROV_C', 'What they got', {
            hideExpression: 'Y:ELIG_IND_SERV_PROV_C',
          }),
        ],
        { displayName: 'Paid by others' },
      ),
    ],
    {
      helpText:
        'List everyone the plan paid **$5,000 or more** for services:\n\n- recordkeepers and trustees\n- advisors\n- auditors and lawyers',
      sectionNameFallback: 'Provider without a name',
      noRecipientSummary: 'No one was paid for services.',
      dialogOptions: {
        removeOption: {
          title: 'Remove this provider?',
          body: 'What was answered about them goes, too.',
        },
        removeAllOption: {
          title: 'Remove all providers?',
          body: 'What was answered about them goes, too.',
        },
      },
    },
  ),
]);
