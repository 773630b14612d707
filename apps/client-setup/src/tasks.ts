import type { ComponentType } from 'react';
import { tasks } from './codes';
import type { Key } from './texts/en';

export interface TaskView {
  text: Key;
  /** A form: see `frame/task.tsx`. */
  load(): Promise<ComponentType>;
  /** Whoever looks at it hasn’t begun anything. */
  isOnlyRead?: boolean;
}

const firstSteps: TaskView = {
  text: 'setup.task.firstSteps',
  load: () => import('./first-steps/first-steps').then(({ FirstSteps }) => FirstSteps),
  isOnlyRead: true,
};

/** What there is to do in all set-ups, each under the name that the service gives it. Another task is one row. */
export const taskViews: Readonly<Record<string, TaskView>> = {
  [tasks.formerFirstSteps]: firstSteps,
  [tasks.firstSteps]: firstSteps,
  [tasks.payrollFirstSteps]: firstSteps,
  [tasks.peopleFirstSteps]: firstSteps,
  [tasks.taxFirstSteps]: firstSteps,
  [tasks.generalInformation]: {
    text: 'setup.task.generalInformation',
    load: () => import('./steps/general/general-step').then(({ GeneralStep }) => GeneralStep),
  },
  [tasks.legalInformation]: {
    text: 'setup.task.legalInformation',
    load: () => import('./steps/legal/legal-step').then(({ LegalStep }) => LegalStep),
  },
  [tasks.bankAccount]: { text: 'setup.task.bankAccount', load: () => import('./steps/bank/bank-step').then(({ BankStep }) => BankStep) },
  [tasks.mainContact]: {
    text: 'setup.task.mainContact',
    load: () => import('./steps/contact/contact-step').then(({ ContactStep }) => ContactStep),
  },
  [tasks.paySchedule]: {
    text: 'setup.task.paySchedule',
    load: () => import('./pay-schedule/schedule-step').then(({ ScheduleStep }) => ScheduleStep),
  },
  [tasks.workers]: { text: 'setup.task.workers', load: () => import('./people/workers-step').then(({ WorkersStep }) => WorkersStep) },
  [tasks.history]: { text: 'setup.task.history', load: () => import('./pay-history/history-step').then(({ HistoryStep }) => HistoryStep) },
  [tasks.federalFiling]: {
    text: 'setup.task.federalFiling',
    load: () => import('./federal-filing/filing-step').then(({ FilingStep }) => FilingStep),
  },
  [tasks.stateTaxes]: {
    text: 'setup.task.stateTaxes',
    load: () => import('./state-taxes/taxes-step').then(({ TaxesStep }) => TaxesStep),
  },
  [tasks.optionalProducts]: {
    text: 'setup.task.optionalProducts',
    load: () => import('./tax-options/products-step').then(({ ProductsStep }) => ProductsStep),
  },
  [tasks.physicalAddress]: {
    text: 'setup.task.physicalAddress',
    load: () => import('./tax-options/address-step').then(({ AddressStep }) => AddressStep),
  },
  [tasks.signatory]: {
    text: 'setup.task.signatory',
    load: () => import('./signing/signatory-step').then(({ SignatoryStep }) => SignatoryStep),
  },
  [tasks.documents]: { text: 'setup.task.documents', load: () => import('./signing/choice-step').then(({ ChoiceStep }) => ChoiceStep) },
  [tasks.serviceAgreement]: {
    text: 'setup.task.signing',
    load: () => import('./signing/signing-step').then(({ SigningStep }) => SigningStep),
  },
  [tasks.recommended]: {
    text: 'setup.task.recommended',
    load: () => import('./signing/recommended-step').then(({ RecommendedStep }) => RecommendedStep),
  },
  [tasks.submit]: { text: 'setup.task.submit', load: () => import('./signing/submit-step').then(({ SubmitStep }) => SubmitStep) },
  [tasks.companyReview]: {
    text: 'setup.task.companyReview',
    load: () => import('./company-review/review-step').then(({ ReviewStep }) => ReviewStep),
  },
};
