import { trackOutcome } from '@vandrel/framework/analytics';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { inject } from '@vandrel/framework/injector';
import { moved } from '@vandrel/framework/kit/reorderable-list';
import { translator } from '@vandrel/framework/locale';
import {
  DirtyPromptMessage,
  VandrelMessage,
  VandrelMessageConfirmDelete,
} from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { isEqual } from 'es-toolkit';
import type { PipelineStage, PipelineTemplate } from '../../records';
import { stageActionAnalytics } from '../actions/stage-action-analytics';
import type { Key } from '../texts/en';
import { askToDelete } from './deletion';
import { processAnalytics } from './process-analytics';
import {
  formOf,
  type JobOfProcess,
  newStage,
  type ProcessDrawerContext,
  type ProcessForm,
  type ProcessOrigin,
} from './process-form';
import { jobProcessStorage, type ProcessStorage, templateStorage } from './process-storage';

const textOf = translator<Key>();

const unsaved: Key = 'process.unsaved';

/** The default stages of a new template. */
const defaultProcess = (): ProcessForm =>
  formOf({
    stages: [
      newStage(textOf('process.first.applied')),
      newStage(textOf('process.first.interview')),
      newStage(textOf('process.first.hired'), { isFinal: true, isHired: true }),
      newStage(textOf('process.first.declined'), { isFinal: true }),
    ],
  });

/**
 * Controls the drawer that edits a hiring process, which belongs to a template or to a single job.
 */
export class ProcessEditor {
  readonly edit = new EditDrawer<ProcessForm, ProcessDrawerContext>({
    open: (context) => this.open(context),
    loadCurrent: () => this.storage.read(),
    save: (form) => this.save(form),
    toast: 'process.saved',
    message: new DirtyPromptMessage(unsaved),
    onLeaveQuestion: ({ cause }) => processAnalytics.ask(this.isEdit, cause, textOf(unsaved)),
    onLeaveAnswer: (stays) => processAnalytics.answer(this.isEdit, stays, textOf(unsaved)),
    onLeave: ({ cause }) => {
      const { name = '', stages = [] } = this.edit.value ?? {};
      if (cause !== 'saved') processAnalytics.cancel(this.isEdit, cause, name, stages);
    },
  });
  addedStageId: string | undefined = undefined;
  /** The stages when the drawer was opened. */
  private initialStages: readonly PipelineStage[] = [];
  private storage!: ProcessStorage;

  constructor() {
    observed(this);
  }
  readonly connect = this.edit.connect;

  get origin(): ProcessOrigin {
    const { job, template, wizard } = this.edit.context ?? {};
    return { isEdit: job !== undefined || template !== undefined, wizard };
  }
  get isEdit(): boolean {
    return this.origin.isEdit;
  }
  get stages(): readonly PipelineStage[] {
    return this.edit.value?.stages ?? [];
  }
  /** The stages before the final ones. */
  get steps(): readonly PipelineStage[] {
    return this.stages.filter(({ isFinal }) => !isFinal);
  }
  /** The stages that end the process. */
  get finalStages(): readonly PipelineStage[] {
    return this.stages.filter(({ isFinal }) => isFinal);
  }
  get canReset(): boolean {
    return !isEqual(this.stages, this.initialStages);
  }

  /** Adds a stage below another one. Without `idAbove`, it is added before the final stages. */
  addStage(idAbove?: string): void {
    const stage = newStage();
    const { steps } = this;
    const indexAbove =
      idAbove === undefined ? steps.length - 1 : steps.findIndex(({ id }) => id === idAbove);
    this.addedStageId = stage.id;
    this.change([...steps.toSpliced(indexAbove + 1, 0, stage), ...this.finalStages]);
    processAnalytics.addStage(this.isEdit);
  }
  rename(id: string, name: string): void {
    this.change(this.stages.map((stage) => (stage.id === id ? { ...stage, name } : stage)));
  }
  move(from: number, to: number, isDragged: boolean): void {
    const { name } = this.steps[from]!;
    this.change([...moved(this.steps, from, to), ...this.finalStages]);
    processAnalytics.moveStage(this.isEdit, name, {
      position: to + 1,
      stageCount: this.stages.length,
      isUp: to < from,
      isDragged,
    });
  }
  /** Removes a stage. Asks first if it has a name or actions. */
  async remove({ id, name, actions }: PipelineStage): Promise<void> {
    processAnalytics.askToDeleteStage(this.isEdit, name);
    const hasActions = actions.length > 0;
    if (name.trim() || hasActions) {
      const text: Key = hasActions ? 'process.stage.remove.actions' : 'process.stage.remove.text';
      const answer = await askToDelete(text, 'process.stage.remove.header', name);
      if (answer !== VandrelMessageConfirmDelete.DELETE) {
        const isByButton = answer === VandrelMessageConfirmDelete.CANCEL;
        processAnalytics.cancelDeleteStage(this.isEdit, name, isByButton);
        return;
      }
    }
    this.change(this.stages.filter((stage) => stage.id !== id));
    processAnalytics.deleteStage(this.isEdit, name);
  }
  async reset(): Promise<void> {
    processAnalytics.askToReset(this.isEdit, this.stages.length);
    const text: Key = 'process.reset.text';
    const actions = [
      { actionId: 'Cancel', actionName: 'qel.core.label.cancel', isDefault: false },
      { actionId: 'Reset', actionName: 'process.reset', isDefault: true, isDestructive: true },
    ];
    const message = new VandrelMessage(
      undefined,
      text,
      'WARNING',
      actions,
      'process.reset.header' satisfies Key,
    );
    const answer = (await showMessage(message)) ?? 'X';
    processAnalytics.answerReset(this.isEdit, answer as 'Reset' | 'Cancel' | 'X', textOf(text));
    if (answer !== 'Reset') return;
    this.change(this.initialStages);
    // Removes the error messages, because they were about the stages before the reset.
    inject(ServerMessageService).getRegisteredClearMessagesHandler(this.edit.formId)?.();
  }

  /** Opens the drawer with the actions, which returns the stages with their new actions. */
  openActions(): void {
    const { edit, origin, stages } = this;
    stageActionAnalytics.open(origin, stages.length);
    const { caid } = edit.context!;
    void edit.openDrawer('vandrel.app.candidatemanagement.drawers.hiringActions', {
      caid,
      origin,
      stages,
    });
  }

  private change(stages: readonly PipelineStage[]) {
    this.edit.change({ stages });
  }

  private open(context: ProcessDrawerContext): ProcessForm | Promise<ProcessForm> {
    const { caid, job, template } = context;
    this.storage = job ? jobProcessStorage(caid, job) : templateStorage(caid, template);
    if (job) return this.openProcessOf(job);
    const form = template ? formOf(template) : defaultProcess();
    this.initialStages = form.stages;
    return form;
  }
  private async openProcessOf(job: JobOfProcess): Promise<ProcessForm> {
    const form = (await this.storage.read())!;
    this.initialStages = form.stages;
    processAnalytics.openOfJob(job, form.name || undefined);
    return form;
  }

  private async save(form: ProcessForm) {
    const { name, stages } = form;
    const stored = await trackOutcome(this.storage.save(form), (isDone) =>
      processAnalytics.save(this.isEdit, isDone, name, stages),
    );
    // Some services return only the ID.
    if (!this.isEdit) this.edit.context!.onAdded?.({ ...form, ...(stored as PipelineTemplate) });
  }
}
