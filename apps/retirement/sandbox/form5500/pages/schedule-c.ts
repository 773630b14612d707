import { scheduleKeys } from '../../../src/form5500/records';
import { currency, employerNumber, page, questions, radio, required, rows, section, text, yesOrNo } from '../questions';

export const scheduleCPage = page(3, scheduleKeys.c, 'Schedule C', [
  section(30, 'Who is left out', [
    questions(1, [
      yesOrNo('PROVIDERS_LEFT_OUT', 'Did anyone receive only indirect payments that were disclosed to the plan?', {
        validationRules: required,
      }),
    ]),
  ]),
  rows(
    31,
    'Service providers',
    'SERVICE_PROVIDERS',
    [
      questions(
        2,
        [
          text('PROVIDER_NAME', 'Name', { validationRules: required }),
          radio('PROVIDER_SERVICE', 'Service', {
            responseTextMap: [
              { displayText: 'Records', value: 'RECORDS' },
              { displayText: 'Advice', value: 'ADVICE' },
              { displayText: 'Audit', value: 'AUDIT' },
            ],
          }),
          text('PROVIDER_EIN', 'Employer identification number', { maxLength: 10, validationRules: employerNumber }),
          currency('PROVIDER_PAID', 'Paid by the plan', { validationRules: required }),
        ],
        { displayName: 'Provider', divider: true },
      ),
      questions(
        2,
        [
          yesOrNo('PROVIDER_INDIRECT', 'Did others pay them too?'),
          yesOrNo('ELIG_IND_SERV_PROV_C', 'Was this disclosed to the plan beforehand?', { hideExpression: 'N:PROVIDER_INDIRECT' }),
          currency('INDIR_AMT_ELIG_SERV_PROV_C', 'What they told of', { hideExpression: 'N:ELIG_IND_SERV_PROV_C' }),
          currency('INDIR_AMT_NON_ELIG_SERV_PROV_C', 'What they got', { hideExpression: 'Y:ELIG_IND_SERV_PROV_C' }),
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
        removeOption: { title: 'Remove this provider?', body: 'What was answered about them goes, too.' },
        removeAllOption: { title: 'Remove all providers?', body: 'What was answered about them goes, too.' },
      },
    },
  ),
]);
