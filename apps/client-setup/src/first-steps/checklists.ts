import { taskNames, templateNames } from '../codes';
import type { Key } from './texts/en';

/** The last part of each text key is also used as the automation id. */
interface Section {
  title: Key;
  /** `text` can contain a placeholder for the year. */
  lists: readonly { text?: Key; items: readonly Key[] }[];
}

const earlierPayrolls: readonly Key[] = [
  'setup.ready.quarterlyTax',
  'setup.ready.annualAndCurrentQuarter',
  'setup.ready.currentQuarterLiability',
];
const nonPayroll: Section = {
  title: 'setup.ready.nonPayrollInfo',
  lists: [
    {
      text: 'setup.ready.nonPayrollInfoListDescription',
      items: [
        'setup.ready.workersCompDeclaration',
        'setup.ready.paidTimeOff',
        'setup.ready.wageGarnishmentOrders',
      ],
    },
  ],
};
const taxes: Section = {
  title: 'setup.ready.taxInfo',
  lists: [{ items: ['setup.ready.federalFormsKnowledge', 'setup.ready.stateTaxIds'] }],
};

const company: readonly Section[] = [
  {
    title: 'setup.ready.company',
    lists: [
      { text: 'setup.ready.legal', items: ['setup.ready.names', 'setup.ready.addresses'] },
      {
        text: 'setup.ready.bank',
        items: ['setup.ready.account', 'setup.ready.routing', 'setup.ready.check'],
      },
    ],
  },
  { title: 'setup.ready.people', lists: [{ items: ['setup.ready.contact'] }] },
];
/** The checklist for full-service clients. The firm also takes over their earlier payrolls. */
const fullServiceCompany: readonly Section[] = [
  ...company,
  {
    title: 'setup.ready.earlier',
    lists: [{ text: 'setup.ready.payrollInfoListDescription', items: earlierPayrolls }],
  },
  nonPayroll,
];

const ofTasks: Readonly<Record<string, readonly Section[]>> = {
  [taskNames.payrollFirstSteps]: [
    {
      title: 'setup.ready.payrollInfo',
      lists: [
        { items: ['setup.ready.frequencyAndCheck'] },
        { text: 'setup.ready.payrollInfoListDescription', items: earlierPayrolls },
      ],
    },
    nonPayroll,
    taxes,
  ],
  [taskNames.peopleFirstSteps]: [
    {
      title: 'setup.ready.everybody',
      lists: [
        {
          items: [
            'setup.ready.name',
            'setup.ready.ssn',
            'setup.ready.birthDate',
            'setup.ready.employeeId',
            'setup.ready.address',
            'setup.ready.email',
            'setup.ready.hireDate',
          ],
        },
      ],
    },
    {
      title: 'setup.ready.paymentInfo',
      lists: [
        {
          items: [
            'setup.ready.paySchedule',
            'setup.ready.compensationRates',
            'setup.ready.directDepositInfo',
          ],
        },
      ],
    },
    {
      title: 'setup.ready.taxInfo',
      lists: [{ items: ['setup.ready.stateWithholding', 'setup.ready.stateUnemployment'] }],
    },
  ],
  [taskNames.taxFirstSteps]: [
    {
      title: 'setup.ready.taxInfo',
      lists: [
        {
          items: [
            'setup.ready.federalFormsKnowledge',
            'setup.ready.stateWithholding',
            'setup.ready.stateUnemployment',
            'setup.ready.signatory',
          ],
        },
      ],
    },
  ],
};

/** Returns the list of documents and data that the user should have ready for the area. */
export const checklistOf = (task: string, template: string): readonly Section[] =>
  ofTasks[task] ?? (template === templateNames.fullServiceCompany ? fullServiceCompany : company);
