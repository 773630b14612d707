import { scheduleKeys } from '../../../src/form5500/records';
import { currency, date, digits, employerNumber, integer, page, questions, required, rows, section, text } from '../questions';

/** Once for each insurance company that the plan has a contract with. */
export const scheduleAPage = page(2, scheduleKeys.a, 'Schedule A', [
  section(
    20,
    'Insurance carrier',
    [
      questions(
        2,
        [
          text('CARRIER_NAME', 'Name of the carrier', { validationRules: required }),
          text('CARRIER_EIN', 'Employer identification number', { maxLength: 10, validationRules: { ...required, ...employerNumber } }),
          text('CARRIER_CODE', 'Code of the insurance regulators', { maxLength: 5, validationRules: digits(5) }),
          text('CONTRACT_NUMBER', 'Number of the contract', { maxLength: 15, validationRules: required }),
          integer('CARRIER_PEOPLE', 'People insured at the end of the contract year', { validationRules: required }),
        ],
        { displayName: 'Carrier' },
      ),
      questions(2, [date('CONTRACT_BEGIN', 'First day'), date('CONTRACT_END', 'Last day', { validationRules: required })], {
        displayName: 'Contract year',
      }),
    ],
    { isSchedA: true },
  ),
  rows(
    21,
    'Agents and brokers',
    'CARRIER_AGENTS',
    [
      questions(2, [
        text('AGENT_NAME', 'Name', { validationRules: required }),
        text('AGENT_CITY', 'City'),
        currency('AGENT_COMMISSIONS', 'Commissions'),
        currency('AGENT_FEES', 'Fees'),
      ]),
    ],
    { isSchedA: true, sectionNameFallback: 'Agent without a name', noRecipientSummary: 'The carrier has paid nobody.' },
  ),
  section(
    22,
    'Value of the contract',
    [
      questions(2, [
        currency('GENERAL_ACCOUNT', 'In the carrier’s general account'),
        currency('SEPARATE_ACCOUNTS', 'In separate accounts'),
        currency('CONTRACT_VALUE', 'Together', { calcExpression: 'calc:GENERAL_ACCOUNT + SEPARATE_ACCOUNTS' }),
      ]),
    ],
    { isSchedA: true, summaryType: 'NOT_APPLICABLE' },
  ),
]);
