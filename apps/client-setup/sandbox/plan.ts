import type { ProductSubscription } from '../src/client';
import {
  companyActivityNames,
  firmActivityNames,
  fullServiceActivityNames,
  payrollActivityNames,
  peopleActivityNames,
  signingActivityNames,
  taskNames,
  taxActivityNames,
  templateNames,
} from '../src/codes';
import { optionalProductCodes } from '../src/tax-options/optional-products';

export interface PlannedTask {
  name: string;
  /** True if the task no longer applies to any company. */
  isDisabled?: true;
  /** True if the firm's staff do the task. */
  internal?: true;
  /** Why the task is on hold, as a text or code. */
  holdReason?: string;
}
export interface PlannedActivity {
  name: string;
  /** The activities that have to be completed first. Their data is needed here. */
  waitsForActivities?: readonly string[];
  tasks: readonly PlannedTask[];
}

const companyActivities: readonly PlannedActivity[] = [
  {
    name: companyActivityNames.firstSteps,
    tasks: [{ name: taskNames.formerFirstSteps, isDisabled: true }, { name: taskNames.firstSteps }],
  },
  {
    name: companyActivityNames.information,
    waitsForActivities: [companyActivityNames.firstSteps],
    tasks: [{ name: taskNames.generalInformation }, { name: taskNames.legalInformation }],
  },
  {
    name: companyActivityNames.bankAccount,
    waitsForActivities: [companyActivityNames.information],
    tasks: [{ name: taskNames.bankAccount }],
  },
  {
    name: companyActivityNames.mainContact,
    waitsForActivities: [companyActivityNames.information],
    tasks: [{ name: taskNames.mainContact }],
  },
];

/** Most other activities only need the company's information and its bank account. */
const companyDataActivities = [companyActivityNames.information, companyActivityNames.bankAccount];
const missingTaxIdsReason = 'The state hasn’t issued the company’s tax IDs yet.';

const isFullService = (caid: string) => caid === 'A10171';
const fullServiceCompanyActivities: readonly PlannedActivity[] = [
  ...companyActivities,
  {
    name: fullServiceActivityNames.paySchedule,
    waitsForActivities: companyDataActivities,
    tasks: [{ name: taskNames.paySchedule }],
  },
  {
    name: fullServiceActivityNames.history,
    waitsForActivities: companyDataActivities,
    tasks: [{ name: taskNames.history }],
  },
];
const fullServicePayrollActivities: readonly PlannedActivity[] = [
  {
    name: payrollActivityNames.firstSteps,
    waitsForActivities: companyDataActivities,
    tasks: [{ name: taskNames.payrollFirstSteps }],
  },
  {
    name: payrollActivityNames.workers,
    waitsForActivities: [payrollActivityNames.firstSteps],
    tasks: [{ name: taskNames.workers }],
  },
  {
    name: payrollActivityNames.federalFiling,
    waitsForActivities: [payrollActivityNames.firstSteps],
    tasks: [{ name: taskNames.federalFiling }],
  },
  {
    name: payrollActivityNames.stateTaxes,
    waitsForActivities: [payrollActivityNames.firstSteps],
    tasks: [{ name: taskNames.stateTaxes, holdReason: missingTaxIdsReason }],
  },
];
const otherAreasOf = (caid: string): Readonly<Record<string, readonly PlannedActivity[]>> => ({
  [templateNames.people]: [
    {
      name: peopleActivityNames.firstSteps,
      waitsForActivities: companyDataActivities,
      tasks: [{ name: taskNames.peopleFirstSteps }],
    },
    {
      name: peopleActivityNames.paySchedule,
      waitsForActivities: [peopleActivityNames.firstSteps],
      tasks: [{ name: taskNames.paySchedule }],
    },
    {
      name: peopleActivityNames.workers,
      waitsForActivities: [peopleActivityNames.paySchedule],
      tasks: [{ name: taskNames.workers }],
    },
    {
      name: peopleActivityNames.stateTaxes,
      waitsForActivities: [peopleActivityNames.firstSteps],
      tasks: [{ name: taskNames.stateTaxes }],
    },
  ],
  [templateNames.payroll]: [
    {
      name: payrollActivityNames.firstSteps,
      waitsForActivities: companyDataActivities,
      tasks: [{ name: taskNames.payrollFirstSteps }],
    },
    {
      name: payrollActivityNames.history,
      waitsForActivities: [payrollActivityNames.firstSteps],
      tasks: [{ name: taskNames.history }],
    },
  ],
  [templateNames.taxes]: [
    {
      name: taxActivityNames.firstSteps,
      waitsForActivities: companyDataActivities,
      tasks: [{ name: taskNames.taxFirstSteps }],
    },
    {
      name: taxActivityNames.federalFiling,
      waitsForActivities: [taxActivityNames.firstSteps],
      tasks: [{ name: taskNames.federalFiling }],
    },
    {
      name: taxActivityNames.options,
      waitsForActivities: [taxActivityNames.federalFiling],
      tasks: [
        ...(offeredProductCodesOf(caid).length > 0 ? [{ name: taskNames.optionalProducts }] : []),
        { name: taskNames.physicalAddress },
      ],
    },
  ],
});
/** The activities that the firm reviews before the client can sign anything. */
const reviewedActivityNames: readonly string[] = [
  companyActivityNames.bankAccount,
  companyActivityNames.mainContact,
  peopleActivityNames.paySchedule,
  peopleActivityNames.workers,
  taxActivityNames.federalFiling,
  fullServiceActivityNames.paySchedule,
  payrollActivityNames.workers,
  payrollActivityNames.federalFiling,
];
const laterAreas: Readonly<Record<string, readonly PlannedActivity[]>> = {
  [templateNames.vandrel]: [
    {
      name: firmActivityNames.paySchedule,
      waitsForActivities: reviewedActivityNames,
      tasks: [{ name: taskNames.paySchedule, internal: true }],
    },
    {
      name: firmActivityNames.review,
      waitsForActivities: [firmActivityNames.paySchedule],
      tasks: [{ name: taskNames.companyReview, internal: true }],
    },
  ],
  [templateNames.signing]: [
    {
      name: signingActivityNames.documents,
      waitsForActivities: [firmActivityNames.review],
      tasks: [
        { name: taskNames.signatory },
        { name: taskNames.documents },
        { name: taskNames.serviceAgreement },
      ],
    },
    {
      name: signingActivityNames.submit,
      waitsForActivities: [signingActivityNames.documents],
      tasks: [{ name: taskNames.recommended }, { name: taskNames.submit }],
    },
  ],
};

/** Returns the areas and activities of a client's set-up, in the order in which they are done. */
export const setupPlanOf = (caid: string): Readonly<Record<string, readonly PlannedActivity[]>> =>
  isFullService(caid)
    ? {
        [templateNames.fullServiceCompany]: fullServiceCompanyActivities,
        [templateNames.payroll]: fullServicePayrollActivities,
        ...laterAreas,
      }
    : { [templateNames.company]: companyActivities, ...otherAreasOf(caid), ...laterAreas };

const bundle = { productCode: 'BDL300', productName: 'Payroll Complete' };
const retirement = { productCode: 'RET100', productName: 'Retirement plan' };
/**
 * Returns the products that a client has bought. The full-service client also has a retirement
 * plan.
 */
export const subscriptionsOf = (caid: string): ProductSubscription[] =>
  isFullService(caid) ? [retirement, bundle] : [bundle];

export function offeredProductCodesOf(caid: string): readonly string[] {
  if (isFullService(caid)) return [];
  const { taxCredits, paycard, instantPaycard } = optionalProductCodes;
  return [taxCredits, caid === 'A10170' ? paycard : instantPaycard];
}

export interface SampleProgress {
  /** The names of the activities that are completed. */
  done: readonly string[];
  needsAction?: string;
  isAskedToSign?: true;
  /**
   * True if the company accepts the firm's terms in the portal. The other companies did so on
   * paper.
   */
  agreesInPortal?: true;
  /** True if the submission fails because of an error that only the firm can see and correct. */
  isFaulty?: true;
}
export const sampleProgressByCaid: Readonly<Record<string, SampleProgress>> = {
  A10170: { done: [] },
  // The main contact of this company has left, so it needs a new one.
  A10171: {
    done: [
      companyActivityNames.firstSteps,
      companyActivityNames.information,
      companyActivityNames.bankAccount,
    ],
    needsAction: companyActivityNames.mainContact,
  },
  A10172: {
    done: [
      companyActivityNames,
      peopleActivityNames,
      payrollActivityNames,
      taxActivityNames,
      firmActivityNames,
    ].flatMap((activityNames) => Object.values(activityNames)),
    isAskedToSign: true,
    agreesInPortal: true,
    isFaulty: true,
  },
};
