import type { WorkingCompany } from '@vandrel/company/identity';
import type { EditForm } from '@vandrel/framework/edit-form';
import {
  EditStep,
  type EditStepProps,
  StepFoot,
  type StepFootProps,
} from '@vandrel/framework/kit/steps';
import { createContext, useContext } from 'react';

/**
 * A task that the user works on. Each task is one row of `../tasks.ts`, under the name that the
 * service uses:
 *
 *     [taskNames.bankAccount]: { text: 'setup.task.bankAccount', load: () => import('./steps/bank/bank-step').then(({ BankStep }) => BankStep) },
 *
 * Its view is only a form. The title, the links to other tasks and the errors are drawn around it.
 *
 *     export function BankStep() {
 *       const { company } = useTask();
 *       const { load } = useController(() => loadOnce(async () => ({ stored: await bankOf(company) }))); // of `undefined` nothing is drawn
 *       return <QelLoad load={load}>{({ stored }) => <BankForm stored={stored} />}</QelLoad>;
 *     }
 *
 *     function BankForm({ stored }: { stored?: BankAccount }) {
 *       const { company } = useTask();
 *       const edit = useController(() => new EditForm({ start: …, isStored: stored !== undefined, save: (value) => saveBank(company, value) }));
 *       return <TaskForm edit={edit}>{() => <QelField {...edit.field('accountNumber')} label="bank.account" required />}</TaskForm>;
 *     }
 *
 * `TaskForm` saves the form, completes the task and opens the next one. If one of these steps
 * fails, the next click continues from there. If `save` consists of several requests, it has to
 * remember which ones have succeeded. The form knows whether there are unsaved changes, and asks
 * before the user leaves.
 */
export interface Task {
  readonly name: string;
  readonly company: WorkingCompany;
  /** True if the task was completed earlier. The user now changes it. */
  readonly isCompleted: boolean;
  /** Marks the task as completed and goes on. `TaskForm` does this after saving. */
  complete(): Promise<void>;
  /** Marks the task as completed, but doesn't go on. For tasks that turn out to be done already. */
  completeAndStay(): Promise<void>;
  /** Opens the task in which the company chooses who signs. */
  openSignatory(): void;
}

export const TaskContext = createContext<Task | undefined>(undefined);
export const useTask = (): Task => useContext(TaskContext)!;

/** The form of a task. It completes the task after saving: see `Task`. */
export function TaskForm<T extends object>(
  form: Omit<EditStepProps<T>, 'receive'> & { edit: EditForm<T, any> },
) {
  const task = useTask();
  return <EditStep<T> {...form} onDone={task.complete} />;
}

/** The button that completes a task without any fields. */
export function TaskFoot(foot: Pick<StepFootProps<void>, 'text' | 'disabled'>) {
  const task = useTask();
  return <StepFoot {...foot} work={task.complete} />;
}
