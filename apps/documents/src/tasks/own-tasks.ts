import { type DrawerContext, type DrawerId, DrawerManager } from '@vandrel/framework/drawers';
import { type ClientSelectionItem, trustedContext } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { LocaleService } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { SubappManager } from '@vandrel/framework/subapps';
import { workerTaskTypes } from '@vandrel/people/codes';
import type { WorkerTask } from '@vandrel/people/records';
import { workerTasks } from '@vandrel/people/tasks';
import { pick } from 'es-toolkit';
import { ownWeid } from '../data/documents-service';
import type { ESignDrawerContext } from '../signing/form-signing';
import type { Newcomer } from './onboarding-service';

export const isDone = ({ workerTaskStatus }: WorkerTask): boolean =>
  workerTaskStatus === 'COMPLETED';

export interface FirstTasks {
  newcomer: Newcomer;
  tasks: readonly WorkerTask[];
}

/** Returns the user's own tasks. The list is empty if they don't work for the company. */
export async function ownTasks(caid: string): Promise<FirstTasks> {
  const weid = await ownWeid(caid);
  return {
    newcomer: { caid, weid: weid ?? '' },
    tasks: weid ? await workerTasks.tasksOf({ ssoCaid: caid, weid }) : [],
  };
}

type Opener = (
  task: WorkerTask,
  newcomer: Newcomer,
  company: ClientSelectionItem,
) => Promise<unknown>;

const open = <const I extends DrawerId>(id: I, incomingDrawerContext: DrawerContext<I>) =>
  inject(DrawerManager).pushDrawer(id, 'appDrawer', { incomingDrawerContext });

const openForm =
  (form: Pick<ESignDrawerContext, 'currentTemplateType' | 'modalTitle'>): Opener =>
  (task, newcomer) =>
    open('vandrel.app.docmanagement.drawers.eSignModalDrawer', {
      ...newcomer,
      ...form,
      templateLanguage: inject(LocaleService).getLocaleId().startsWith('es') ? 'es' : 'en',
      previewOnly: isDone(task),
      onboardingTask: pick(task, ['id', 'taskType', 'createdDate']),
    });

/** How each type of task is opened. Tasks of other types can't be done here. */
const openers: Partial<Record<string, Opener>> = {
  [workerTaskTypes.PERSONAL]: (task) =>
    open('vandrel.app.party.myprofile.personalTaskDrawer', { task }),
  [workerTaskTypes.ONBOARDING_DOCS]: (
    { id: taskId, workerTaskStatus: taskStatus = '' },
    { caid, weid },
  ) =>
    open('vandrel.app.docmanagement.drawers.onboardingDocumentsDrawer', {
      taskId,
      taskStatus,
      caid,
      weid,
    }),
  [workerTaskTypes.PEO_DOCUMENTS]: (task, { caid: ssoCaid, weid }, { displayId: clientId }) =>
    open('vandrel.app.docmanagement.drawers.peoDocumentsDrawer', { clientId, ssoCaid, weid, task }),
  [workerTaskTypes.TAX_CREDIT]: ({ id: taskId }, { caid }) => open('WotcDrawer', { caid, taskId }),
  [workerTaskTypes.TAX_FORM]: openForm({
    currentTemplateType: 'W4',
    modalTitle: 'documents.form.W4',
  }),
  [workerTaskTypes.BANK_FORM]: openForm({
    currentTemplateType: 'DD',
    modalTitle: 'documents.form.DD',
  }),
};
export const canOpen = ({ taskType }: WorkerTask): boolean => openers[taskType] !== undefined;

export class OwnTasks {
  readonly load = new Load((caid: string) => ownTasks(caid));
  private company: ClientSelectionItem | undefined;

  connect({ id, company }: Place) {
    this.company = company;
    return [
      company && this.load.start(company.caid),
      workerTasks.onChange((caid) => {
        if (caid === company?.caid) void this.load.reload();
      }),
      inject(SubappManager).registerSubapp(this, {
        id,
        load: async (_change, context) => this.resume(context),
      }),
    ];
  }

  open(task: WorkerTask): void {
    const { value } = this.load;
    if (value) void openers[task.taskType]?.(task, value.newcomer, this.company!);
  }

  /** Opens the task again when the user returns from one of its documents. */
  private async resume(context: unknown) {
    const { taskType } = trustedContext<{ taskType?: string }>(context) ?? {};
    if (!taskType || !this.company) return;
    await this.load.clearAndLoad(this.company.caid);
    const task = this.load.value?.tasks.find((one) => one.taskType === taskType);
    if (task) this.open(task);
  }
}
