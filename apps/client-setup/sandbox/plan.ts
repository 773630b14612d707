import type { ProductSubscription } from '../src/client';
import {
  activities,
  firmsActivities,
  fullServiceActivities,
  payrollActivities,
  peopleActivities,
  signingActivities,
  tasks,
  taxActivities,
  templates,
} from '../src/codes';
import { optionalCodes } from '../src/tax-options/optional-products';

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

/** Whoever has told what the company is can go on everywhere else. */
const afterCompany = [activities.information, activities.bankAccount];
const noNumbersYet = 'The state hasn’t issued the company’s tax IDs yet.';

/** The firm does more for one of them. */
const isFullService = (caid: string) => caid === 'A10171';
const ofFullServiceCompany: readonly PlannedActivity[] = [
  ...ofCompany,
  { name: fullServiceActivities.paySchedule, after: afterCompany, tasks: [{ name: tasks.paySchedule }] },
  { name: fullServiceActivities.history, after: afterCompany, tasks: [{ name: tasks.history }] },
];
const ofFullServicePayroll: readonly PlannedActivity[] = [
  { name: payrollActivities.firstSteps, after: afterCompany, tasks: [{ name: tasks.payrollFirstSteps }] },
  { name: payrollActivities.workers, after: [payrollActivities.firstSteps], tasks: [{ name: tasks.workers }] },
  { name: payrollActivities.federalFiling, after: [payrollActivities.firstSteps], tasks: [{ name: tasks.federalFiling }] },
  {
    name: payrollActivities.stateTaxes,
    after: [payrollActivities.firstSteps],
    tasks: [{ name: tasks.stateTaxes, waitsFor: noNumbersYet }],
  },
];
const ofOthers = (caid: string): Readonly<Record<string, readonly PlannedActivity[]>> => ({
  [templates.people]: [
    { name: peopleActivities.firstSteps, after: afterCompany, tasks: [{ name: tasks.peopleFirstSteps }] },
    { name: peopleActivities.paySchedule, after: [peopleActivities.firstSteps], tasks: [{ name: tasks.paySchedule }] },
    { name: peopleActivities.workers, after: [peopleActivities.paySchedule], tasks: [{ name: tasks.workers }] },
    { name: peopleActivities.stateTaxes, after: [peopleActivities.firstSteps], tasks: [{ name: tasks.stateTaxes }] },
  ],
  [templates.payroll]: [
    { name: payrollActivities.firstSteps, after: afterCompany, tasks: [{ name: tasks.payrollFirstSteps }] },
    { name: payrollActivities.history, after: [payrollActivities.firstSteps], tasks: [{ name: tasks.history }] },
  ],
  [templates.taxes]: [
    { name: taxActivities.firstSteps, after: afterCompany, tasks: [{ name: tasks.taxFirstSteps }] },
    { name: taxActivities.federalFiling, after: [taxActivities.firstSteps], tasks: [{ name: tasks.federalFiling }] },
    {
      name: taxActivities.options,
      after: [taxActivities.federalFiling],
      tasks: [...(offersTo(caid).length > 0 ? [{ name: tasks.optionalProducts }] : []), { name: tasks.physicalAddress }],
    },
  ],
});
/** What the firm looks through before anything is signed. */
const neededForPayroll: readonly string[] = [
  ...[activities.bankAccount, activities.mainContact],
  ...[peopleActivities.paySchedule, peopleActivities.workers, taxActivities.federalFiling],
  ...[fullServiceActivities.paySchedule, payrollActivities.workers, payrollActivities.federalFiling],
];
const afterwards: Readonly<Record<string, readonly PlannedActivity[]>> = {
  [templates.vandrel]: [
    {
      name: firmsActivities.paySchedule,
      after: neededForPayroll,
      tasks: [{ name: tasks.paySchedule, internal: true }],
    },
    { name: firmsActivities.review, after: [firmsActivities.paySchedule], tasks: [{ name: tasks.companyReview, internal: true }] },
  ],
  [templates.signing]: [
    {
      name: signingActivities.documents,
      after: [firmsActivities.review],
      tasks: [{ name: tasks.signatory }, { name: tasks.documents }, { name: tasks.serviceAgreement }],
    },
    {
      name: signingActivities.submit,
      after: [signingActivities.documents],
      tasks: [{ name: tasks.recommended }, { name: tasks.submit }],
    },
  ],
};

/** What there is to do for a new client, in this order. */
export const planOf = (caid: string): Readonly<Record<string, readonly PlannedActivity[]>> =>
  isFullService(caid)
    ? { [templates.fullServiceCompany]: ofFullServiceCompany, [templates.payroll]: ofFullServicePayroll, ...afterwards }
    : { [templates.company]: ofCompany, ...ofOthers(caid), ...afterwards };

const bundle = { productCode: 'BDL300', productName: 'Payroll Complete' };
const retirement = { productCode: 'RET100', productName: 'Retirement plan' };
/** What a client has bought: one of them something beside payroll. */
export const subscriptionsOf = (caid: string): ProductSubscription[] => (isFullService(caid) ? [retirement, bundle] : [bundle]);

/** What a client can have beside payroll, by the products’ codes. */
export const offersTo = (caid: string): readonly string[] =>
  isFullService(caid) ? [] : [optionalCodes.taxCredits, caid === 'A10170' ? optionalCodes.paycard : optionalCodes.instantPaycard];

interface Stage {
  /** Activities, by their names. */
  done: readonly string[];
  needsAction?: string;
  /** It has been asked to sign the service agreement. */
  isSent?: true;
  /** It agrees to the firm’s terms in the portal. The others have done so on paper. */
  agreesHere?: true;
  /** Something is wrong that only the firm can see, and put right. */
  isFaulty?: true;
}
/** How far companies are that are being set up. */
export const stages: Readonly<Record<string, Stage>> = {
  A10170: { done: [] },
  // Whoever spoke for it has left.
  A10171: { done: [activities.firstSteps, activities.information, activities.bankAccount], needsAction: activities.mainContact },
  A10172: {
    done: [activities, peopleActivities, payrollActivities, taxActivities, firmsActivities].flatMap((some) => Object.values(some)),
    isSent: true,
    agreesHere: true,
    isFaulty: true,
  },
};
