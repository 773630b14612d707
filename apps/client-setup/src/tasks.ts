import type { ComponentType } from 'react';
import { tasks } from './codes';
import type { Key } from './texts/en';

export interface TaskView {
  text: Key;
  /** A form: see `frame/task.tsx`. */
  load(): Promise<ComponentType>;
}

const firstSteps: TaskView = {
  text: 'setup.task.firstSteps',
  load: () => import('./first-steps/first-steps').then(({ FirstSteps }) => FirstSteps),
};

/** What there is to do in all set-ups, each under the name that the service gives it. Another task is one row. */
export const taskViews: Readonly<Record<string, TaskView>> = {
  [tasks.formerFirstSteps]: firstSteps,
  [tasks.firstSteps]: firstSteps,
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
};
