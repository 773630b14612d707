import {
  type TaskConditions,
  taskConfigurations,
  taskProducts,
  type WorkerTaskSettings,
} from '@vandrel/company/worker-tasks';
import { expect, test } from 'vitest';
import { taskCards } from './task-cards';

const conditions = ({
  products = [],
  configurations = [],
  ...more
}: { products?: string[]; configurations?: string[] } & Partial<TaskConditions>) => ({
  hasProduct: (code: string) => products.includes(code),
  isPeo: false,
  configurations,
  hasHealthTasks: false,
  ...more,
});
const always = ['PERSONAL', 'FEDERAL_TAXES', 'STATE_TAXES', 'EMERGENCY_CONTACTS'];
const health = [taskProducts.healthAndBenefits];

test.each<[what: string, company: TaskConditions, more: string[]]>([
  ['nothing', conditions({}), []],
  [
    'two products',
    conditions({ products: [taskProducts.directDeposit, taskProducts.compliance] }),
    ['DIRECT_DEPOSIT', 'EEO'],
  ],
  ['an employer organization', conditions({ isPeo: true }), ['PEO_DOCUMENTS']],
  [
    'one of two settings for Form I-9',
    conditions({ configurations: [taskConfigurations.formI9[1]] }),
    ['FORM_I9'],
  ],
  [
    'documents and the screening',
    conditions({ configurations: [taskConfigurations.documents, taskConfigurations.taxCredit] }),
    ['ONBOARDING_DOCUMENTS', 'WORK_OPPORTUNITY_TAX_CREDIT'],
  ],
  ['health benefits, whose tasks are switched off', conditions({ products: health }), []],
  [
    'health benefits',
    conditions({ products: health, hasHealthTasks: true }),
    ['HNB_NEWLY_ELIGIBLE', 'HNB_ANNUAL_ENROLLMENT'],
  ],
])('A company with %s only has the tasks that belong to it', (_, company, more) => {
  const [card] = taskCards(undefined, company);
  expect(card!.tasks.map(({ type }) => type)).toEqual([...always, ...more]);
});

const settings = { PERSONAL: true, STATE_TAXES: false };
test.each<[what: string, reply: WorkerTaskSettings, cards: [string, boolean][]]>([
  ['the older form', settings, [['newHires', true]]],
  ['new workers alone', { settings }, [['newHires', true]]],
  [
    'a step that is left out',
    { settings, showOnboardingTasksRehireStep: false },
    [
      ['newHires', true],
      ['rehires', false],
    ],
  ],
  [
    'both',
    { settings, rehireSettings: {}, showOnboardingTasksAddWorkerStep: false },
    [
      ['newHires', false],
      ['rehires', true],
    ],
  ],
])('Reads the task settings from the response: %s', (_, reply, expected) => {
  const cards = taskCards(reply, conditions({}));
  expect(cards.map(({ whom, showStep }) => [whom, showStep])).toEqual(expected);
  expect(cards[0]!.tasks.filter(({ isGiven }) => isGiven)).toEqual([
    { type: 'PERSONAL', isGiven: true },
  ]);
});
