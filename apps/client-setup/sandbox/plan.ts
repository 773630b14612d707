import { activities, tasks, templates } from '../src/codes';

interface PlannedTask {
  name: string;
  /** It doesn’t apply to anybody any more. */
  isDisabled?: true;
  /** The firm’s staff do it. */
  internal?: true;
  /** What it waits for. */
  waitsFor?: string;
}
export interface PlannedActivity {
  name: string;
  /** Whoever would begin earlier could only guess. */
  after?: readonly string[];
  tasks: readonly PlannedTask[];
}

const people = {
  ready: 'PS_What_To_Have_Ready',
  schedule: 'PS_Pay_Schedule',
  workers: 'PS_Add_Worker',
  taxes: 'PS_State_And_Local_Taxes',
};
const ofCompany: readonly PlannedActivity[] = [
  { name: activities.firstSteps, tasks: [{ name: tasks.formerFirstSteps, isDisabled: true }, { name: tasks.firstSteps }] },
  {
    name: activities.information,
    after: [activities.firstSteps],
    tasks: [{ name: tasks.generalInformation }, { name: tasks.legalInformation }],
  },
  { name: activities.bankAccount, after: [activities.information], tasks: [{ name: tasks.bankAccount }] },
  { name: activities.mainContact, after: [activities.information], tasks: [{ name: tasks.mainContact }] },
];
const [firmsSetup, signing] = ['VS_Company_Review', 'DS_Sign_Documents'];

/** What there is to do for every new client, in this order. */
const afterwards: Readonly<Record<string, readonly PlannedActivity[]>> = {
  [templates.people]: [
    { name: people.ready, after: [activities.information, activities.bankAccount], tasks: [{ name: 'PS_FIRST_STEPS' }] },
    { name: people.schedule, after: [people.ready], tasks: [{ name: 'PAY_SCHEDULE' }] },
    { name: people.workers, after: [people.schedule], tasks: [{ name: 'ADD_WORKER' }] },
    {
      name: people.taxes,
      after: [people.ready],
      tasks: [{ name: 'STATE_LOCAL_TAX_INFORMATION', waitsFor: 'The state hasn’t given the company its tax numbers yet.' }],
    },
  ],
  [templates.vandrel]: [
    { name: firmsSetup, after: [activities.mainContact, people.workers], tasks: [{ name: 'COMPANY_REVIEW', internal: true }] },
  ],
  [templates.signing]: [{ name: signing, after: [firmsSetup], tasks: [{ name: 'DOCUMENT_ESIG_SERVICE_AGREEMENTS' }] }],
};

/** The firm does more for some of them. */
export const planOf = (caid: string): Readonly<Record<string, readonly PlannedActivity[]>> => ({
  [caid === 'A10171' ? templates.fullServiceCompany : templates.company]: ofCompany,
  ...afterwards,
});

/** How far companies are that are being set up. */
export const stages: Readonly<Record<string, { done: readonly string[]; needsAction?: string }>> = {
  A10170: { done: [] },
  // Whoever spoke for it has left.
  A10171: { done: [activities.firstSteps, activities.information, activities.bankAccount], needsAction: activities.mainContact },
  A10172: { done: [...Object.values(activities), ...Object.values(people), firmsSetup] },
};
