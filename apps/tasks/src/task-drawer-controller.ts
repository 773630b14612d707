import { DrawerBase } from '@vandrel/framework/drawer-base';
import { FormManager } from '@vandrel/framework/forms';
import type { GlobalState } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import { ProgressService } from '@vandrel/framework/progress';
import { M3Service } from '@vandrel/framework/server-messages';
import { ToastFactory } from '@vandrel/framework/toasts';
import { makeAutoObservable } from 'mobx';
import type { Person, Task } from './remote';
import { TaskService } from './task-service';

export const form = 'vandrel.app.tasks.form';
export const messages = 'vandrel.app.tasks.messages';
const activity = 'vandrel.app.tasks.save';

const blank = (): Task => ({ title: '', due: '', note: '', done: false });

/** One task being edited: what has been typed, and the ways to save it, delete it or hand it to somebody. */
export class TaskDrawerController {
  task = blank();
  readonly drawer = new DrawerBase<{ task?: Task }>({ id: 'vandrel.app.tasks.drawer.task', forms: form });

  constructor(
    private readonly service = inject(TaskService),
    private readonly forms = inject(FormManager),
    private readonly progress = inject(ProgressService),
  ) {
    makeAutoObservable(this, { drawer: false }, { autoBind: true, deep: false });
  }

  connect() {
    void this.drawer.register(this, { init: this.init, resume: this.resume });
  }

  get isSaving() {
    return this.progress.saving.isActive(activity);
  }

  private init(_state: GlobalState, context: { task?: Task } = {}) {
    this.task = { ...blank(), ...context.task };
  }

  /** Back from the choice of a person, with or without one. No field of the form has changed, so it has to be told. */
  private resume(_state: GlobalState, context?: { assignee: Person }) {
    if (!context) return;
    this.change(context);
    this.forms.setDirty(form);
  }

  change(fields: Partial<Task>) {
    this.task = { ...this.task, ...fields };
  }

  chooseAssignee() {
    void this.drawer.open('vandrel.app.tasks.drawer.assignee', { assignee: this.task.assignee });
  }

  save() {
    return this.write(() => this.service.save(this.task), 'tasks.saved');
  }

  async remove() {
    const question = new VandrelMessageConfirmDelete(undefined, 'tasks.deleteText', 'tasks.deleteHeader');
    question.messageArgs = this.task.title;
    const { value } = await inject(INotificationService).displaySingleMessage({ message: question });
    if (value === VandrelMessageConfirmDelete.DELETE) await this.write(() => this.service.remove(this.task), 'tasks.deleted');
  }

  /** After a refusal has been shown nothing more happens: what was typed stays, and can be sent again. */
  private async write(send: () => Promise<void>, toast: string) {
    if (this.isSaving) return;
    inject(M3Service).getRegisteredClearMessagesHandler(messages)?.();
    try {
      await this.progress.saving.registerActivity(activity, send());
      this.drawer.setPristine();
      await this.drawer.close();
      await inject(ToastFactory).showSimpleToast(toast);
    } catch (error) {
      inject(M3Service).createDefaultHandler(messages)(error);
    }
  }
}
