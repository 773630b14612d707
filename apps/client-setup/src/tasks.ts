import type { ComponentType } from 'react';
import { taskNames } from './codes';
import type { Key } from './texts/en';

export interface TaskView {
  text: Key;
  /** Loads the component of the task. See `frame/task.tsx`. */
  load(): Promise<ComponentType>;
  /** True for tasks without any fields. Opening them doesn't mark them as started. */
  isOnlyRead?: boolean;
}

const firstSteps: TaskView = {
  text: 'setup.task.firstSteps',
  load: () => import('./first-steps/first-steps').then(({ FirstSteps }) => FirstSteps),
  isOnlyRead: true,
};

/** The views of all tasks, by the name that the service gives them. To add a task, add a row. */
export const taskViews: Readonly<Record<string, TaskView>> = {
  [taskNames.formerFirstSteps]: firstSteps,
  [taskNames.firstSteps]: firstSteps,
  [taskNames.payrollFirstSteps]: firstSteps,
  [taskNames.peopleFirstSteps]: firstSteps,
  [taskNames.taxFirstSteps]: firstSteps,
  [taskNames.generalInformation]: {
    text: 'setup.task.generalInformation',
    load: () => import('./steps/general/general-step').then(({ GeneralStep }) => GeneralStep),
  },
  [taskNames.legalInformation]: {
    text: 'setup.task.legalInformation',
    load: () => import('./steps/legal/legal-step').then(({ LegalStep }) => LegalStep),
  },
  [taskNames.bankAccount]: {
    text: 'setup.task.bankAccount',
    load: () => import('./steps/bank/bank-step').then(({ BankStep }) => BankStep),
  },
  [taskNames.mainContact]: {
    text: 'setup.task.mainContact',
    load: () => import('./steps/contact/contact-step').then(({ ContactStep }) => ContactStep),
  },
  [taskNames.paySchedule]: {
    text: 'setup.task.paySchedule',
    load: () => import('./pay-schedule/schedule-step').then(({ ScheduleStep }) => ScheduleStep),
  },
  [taskNames.workers]: {
    text: 'setup.task.workers',
    load: () => import('./people/workers-step').then(({ WorkersStep }) => WorkersStep),
  },
  [taskNames.history]: {
    text: 'setup.task.history',
    load: () => import('./pay-history/history-step').then(({ HistoryStep }) => HistoryStep),
  },
  [taskNames.federalFiling]: {
    text: 'setup.task.federalFiling',
    load: () => import('./federal-filing/filing-step').then(({ FilingStep }) => FilingStep),
  },
  [taskNames.stateTaxes]: {
    text: 'setup.task.stateTaxes',
    load: () => import('./state-taxes/taxes-step').then(({ TaxesStep }) => TaxesStep),
  },
  [taskNames.optionalProducts]: {
    text: 'setup.task.optionalProducts',
    load: () => import('./tax-options/products-step').then(({ ProductsStep }) => ProductsStep),
  },
  [taskNames.physicalAddress]: {
    text: 'setup.task.physicalAddress',
    load: () => import('./tax-options/address-step').then(({ AddressStep }) => AddressStep),
  },
  [taskNames.signatory]: {
    text: 'setup.task.signatory',
    load: () => import('./signing/signatory-step').then(({ SignatoryStep }) => SignatoryStep),
  },
  [taskNames.documents]: {
    text: 'setup.task.documents',
    load: () => import('./signing/choice-step').then(({ ChoiceStep }) => ChoiceStep),
  },
  [taskNames.serviceAgreement]: {
    text: 'setup.task.signing',
    load: () => import('./signing/signing-step').then(({ SigningStep }) => SigningStep),
  },
  [taskNames.recommended]: {
    text: 'setup.task.recommended',
    load: () => import('./signing/recommended-step').then(({ RecommendedStep }) => RecommendedStep),
  },
  [taskNames.submit]: {
    text: 'setup.task.submit',
    load: () => import('./signing/submit-step').then(({ SubmitStep }) => SubmitStep),
  },
  [taskNames.companyReview]: {
    text: 'setup.task.companyReview',
    load: () => import('./company-review/review-step').then(({ ReviewStep }) => ReviewStep),
  },
};
