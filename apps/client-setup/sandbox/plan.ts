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
  waitsForActivities?: readonly string[];
  tasks: readonly PlannedTask[];
}

const ofCompany: readonly PlannedActivity[] = [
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

/** Whoever has told what the company is can go on everywhere else. */
const afterCompany = [companyActivityNames.information, companyActivityNames.bankAccount];
const noNumbersYet = 'The state hasn’t issued the company’s tax IDs yet.';

/** The firm does more for one of them. */
const isFullService = (caid: string) => caid === 'A10171';
const ofFullServiceCompany: readonly PlannedActivity[] = [
  ...ofCompany,
  { name: fullServiceActivityNames.paySchedule, waitsForActivities: afterCompany, tasks: [{ name: taskNames.paySchedule }] },
  { name: fullServiceActivityNames.history, waitsForActivities: afterCompany, tasks: [{ name: taskNames.history }] },
];
const ofFullServicePayroll: readonly PlannedActivity[] = [
  { name: payrollActivityNames.firstSteps, waitsForActivities: afterCompany, tasks: [{ name: taskNames.payrollFirstSteps }] },
  { name: payrollActivityNames.workers, waitsForActivities: [payrollActivityNames.firstSteps], tasks: [{ name: taskNames.workers }] },
  {
    name: payrollActivityNames.federalFiling,
    waitsForActivities: [payrollActivityNames.firstSteps],
    tasks: [{ name: taskNames.federalFiling }],
  },
  {
    name: payrollActivityNames.stateTaxes,
    waitsForActivities: [payrollActivityNames.firstSteps],
    tasks: [{ name: taskNames.stateTaxes, waitsFor: noNumbersYet }],
  },
];
const ofOthers = (caid: string): Readonly<Record<string, readonly PlannedActivity[]>> => ({
  [templateNames.people]: [
    { name: peopleActivityNames.firstSteps, waitsForActivities: afterCompany, tasks: [{ name: taskNames.peopleFirstSteps }] },
    {
      name: peopleActivityNames.paySchedule,
      waitsForActivities: [peopleActivityNames.firstSteps],
      tasks: [{ name: taskNames.paySchedule }],
    },
    { name: peopleActivityNames.workers, waitsForActivities: [peopleActivityNames.paySchedule], tasks: [{ name: taskNames.workers }] },
    { name: peopleActivityNames.stateTaxes, waitsForActivities: [peopleActivityNames.firstSteps], tasks: [{ name: taskNames.stateTaxes }] },
  ],
  [templateNames.payroll]: [
    { name: payrollActivityNames.firstSteps, waitsForActivities: afterCompany, tasks: [{ name: taskNames.payrollFirstSteps }] },
    { name: payrollActivityNames.history, waitsForActivities: [payrollActivityNames.firstSteps], tasks: [{ name: taskNames.history }] },
  ],
  [templateNames.taxes]: [
    { name: taxActivityNames.firstSteps, waitsForActivities: afterCompany, tasks: [{ name: taskNames.taxFirstSteps }] },
    { name: taxActivityNames.federalFiling, waitsForActivities: [taxActivityNames.firstSteps], tasks: [{ name: taskNames.federalFiling }] },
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
/** What the firm looks through before anything is signed. */
const neededForPayroll: readonly string[] = [
  ...[companyActivityNames.bankAccount, companyActivityNames.mainContact],
  ...[peopleActivityNames.paySchedule, peopleActivityNames.workers, taxActivityNames.federalFiling],
  ...[fullServiceActivityNames.paySchedule, payrollActivityNames.workers, payrollActivityNames.federalFiling],
];
const afterwards: Readonly<Record<string, readonly PlannedActivity[]>> = {
  [templateNames.vandrel]: [
    {
      name: firmActivityNames.paySchedule,
      waitsForActivities: neededForPayroll,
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
      tasks: [{ name: taskNames.signatory }, { name: taskNames.documents }, { name: taskNames.serviceAgreement }],
    },
    {
      name: signingActivityNames.submit,
      waitsForActivities: [signingActivityNames.documents],
      tasks: [{ name: taskNames.recommended }, { name: taskNames.submit }],
    },
  ],
};

/** What there is to do for a new client, in this order. */
export const setupPlanOf = (caid: string): Readonly<Record<string, readonly PlannedActivity[]>> =>
  isFullService(caid)
    ? { [templateNames.fullServiceCompany]: ofFullServiceCompany, [templateNames.payroll]: ofFullServicePayroll, ...afterwards }
    : { [templateNames.company]: ofCompany, ...ofOthers(caid), ...afterwards };

const bundle = { productCode: 'BDL300', productName: 'Payroll Complete' };
const retirement = { productCode: 'RET100', productName: 'Retirement plan' };
/** What a client has bought: one of them something beside payroll. */
export const subscriptionsOf = (caid: string): ProductSubscription[] => (isFullService(caid) ? [retirement, bundle] : [bundle]);

/** What a client can have beside payroll, by the products’ codes. */
export const offeredProductCodesOf = (caid: string): readonly string[] =>
  isFullService(caid)
    ? []
    : [optionalProductCodes.taxCredits, caid === 'A10170' ? optionalProductCodes.paycard : optionalProductCodes.instantPaycard];

interface SampleProgress {
  /** Activities, by their names. */
  done: readonly string[];
  needsAction?: string;
  /** It has been asked to sign the service agreement. */
  isAskedToSign?: true;
  /** It agrees to the firm’s terms in the portal. The others have done so on paper. */
  agreesInPortal?: true;
  /** Something is wrong that only the firm can see, and put right. */
  isFaulty?: true;
}
/** How far companies are that are being set up. */
export const sampleProgressByCaid: Readonly<Record<string, SampleProgress>> = {
  A10170: { done: [] },
  // Whoever spoke for it has left.
  A10171: {
    done: [companyActivityNames.firstSteps, companyActivityNames.information, companyActivityNames.bankAccount],
    needsAction: companyActivityNames.mainContact,
  },
  A10172: {
    done: [companyActivityNames, peopleActivityNames, payrollActivityNames, taxActivityNames, firmActivityNames].flatMap((some) =>
      Object.values(some),
    ),
    isAskedToSign: true,
    agreesInPortal: true,
    isFaulty: true,
  },
};
