import { scheduleKeys } from '../../../src/form5500/records';
import {
  currencyQuestion,
  dateQuestion,
  digitsRule,
  employerNumberRule,
  formPage,
  formSection,
  integerQuestion,
  multiRowSection,
  questionGrouping,
  requiredRule,
  textQuestion,
} from '../questions';

/** This page is filled in once for each insurance carrier. */
export const scheduleAPage = formPage(2, scheduleKeys.a, 'Schedule A', [
  formSection(
    20,
    'Insurance carrier',
    [
      questionGrouping(
        2,
        [
          textQuestion('CARRIER_NAME', 'Name of the carrier', { validationRules: requiredRule }),
          textQuestion('CARRIER_EIN', 'Employer identification number', {
            maxLength: 10,
            validationRules: { ...requiredRule, ...employerNumberRule },
          }),
          textQuestion('CARRIER_CODE', 'Code of the insurance regulators', {
            maxLength: 5,
            validationRules: digitsRule(5),
          }),
          textQuestion('CONTRACT_NUMBER', 'Number of the contract', {
            maxLength: 15,
            validationRules: requiredRule,
          }),
          integerQuestion('CARRIER_PEOPLE', 'People insured at the end of the contract year', {
            validationRules: requiredRule,
          }),
        ],
        { displayName: 'Carrier' },
      ),
      questionGrouping(
        2,
        [
          dateQuestion('CONTRACT_BEGIN', 'First day'),
          dateQuestion('CONTRACT_END', 'Last day', { validationRules: requiredRule }),
        ],
        {
          displayName: 'Contract year',
        },
      ),
    ],
    { isSchedA: true },
  ),
  multiRowSection(
    21,
    'Agents and brokers',
    'CARRIER_AGENTS',
    [
      questionGrouping(2, [
        textQuestion('AGENT_NAME', 'Name', { validationRules: requiredRule }),
        textQuestion('AGENT_CITY', 'City'),
        currencyQuestion('AGENT_COMMISSIONS', 'Commissions'),
        currencyQuestion('AGENT_FEES', 'Fees'),
      ]),
    ],
    {
      isSchedA: true,
      sectionNameFallback: 'Agent without a name',
      noRecipientSummary: 'The carrier has paid nobody.',
    },
  ),
  formSection(
    22,
    'Value of the contract',
    [
      questionGrouping(2, [
        currencyQuestion('GENERAL_ACCOUNT', 'In the carrier’s general account'),
        currencyQuestion('SEPARATE_ACCOUNTS', 'In separate accounts'),
        currencyQuestion('CONTRACT_VALUE', 'Together', {
          calcExpression: 'calc:GENERAL_ACCOUNT + SEPARATE_ACCOUNTS',
        }),
      ]),
    ],
    { isSchedA: true, summaryType: 'NOT_APPLICABLE' },
  ),
]);
