import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import { DirtyPromptMessage } from '@vandrel/framework/messages';
import { observed } from '@vandrel/framework/observed';
import { hiringService } from '../../client';
import { actionTriggers, actionTypes } from '../../codes';
import { managersIn } from '../../posting/job-record';
import type { HiringManager, PipelineStage } from '../../records';
import type { Key } from '../texts/en';
import {
  type ActionEntry,
  type ActionsDrawerContext,
  type ActionsForm,
  formOf,
  isComplete,
  stagesWith,
} from './actions-form';
import { stageActionAnalytics } from './stage-action-analytics';

const textOf = translator<Key>();

/** Controls the drawer with the automatic actions of one process. */
export class ActionsEditor {
  readonly edit = new EditDrawer<ActionsForm, ActionsDrawerContext>({
    open: (context) => this.open(context),
    save: (form, { origin, stages }) => {
      const withoutPeople = form.actions.find(
        ({ type, recipients }) => type === actionTypes.askFeedback && recipients.length === 0,
      );
      if (withoutPeople) {
        const stage = stages.find(({ id }) => id === withoutPeople.stageId);
        throw objection('process.action.people.missing', stage?.name ?? '');
      }
      const added = form.actions.filter(({ isNew }) => isNew);
      stageActionAnalytics.apply(origin, this.count, added);
      return { stages: stagesWith(stages, form) };
    },
    returnsResult: true,
    message: new DirtyPromptMessage('process.actions.unsaved' satisfies Key),
    onLeave: ({ cause }, { origin }) =>
      cause !== 'saved' && stageActionAnalytics.cancel(origin, this.count),
  });
  /** The colleagues who can be asked for feedback. */
  colleagues: readonly HiringManager[] = [];
  addedKey: string | undefined = undefined;
  /** The keys of the actions that are expanded. */
  private openKeys: ReadonlySet<string> = new Set();

  constructor() {
    observed(this);
  }
  readonly connect = this.edit.connect;

  get stages(): readonly PipelineStage[] {
    return this.edit.context?.stages ?? [];
  }
  private get count(): number {
    return this.edit.value?.actions.length ?? 0;
  }
  private get origin() {
    return this.edit.context!.origin;
  }

  /** Returns the colleagues of an action. It includes those who have left the company. */
  peopleOf({ recipients }: ActionEntry): HiringManager[] {
    const formerColleague = textOf('process.action.people.left');
    return recipients.map((ueid) => {
      const colleague = this.colleagues.find((one) => one.ueid === ueid);
      return colleague ?? { ueid, displayText: formerColleague };
    });
  }

  isOpen({ key }: ActionEntry): boolean {
    return this.openKeys.has(key);
  }
  /** Expands or collapses an action. An incomplete action stays open and shows its errors. */
  toggle(action: ActionEntry, opens: boolean): void {
    if (opens) {
      this.openKeys = new Set([...this.openKeys, action.key]);
      return;
    }
    if (!isComplete(action)) {
      inject(FormManager).checkForm(this.edit.formId);
      return;
    }
    this.openKeys = new Set([...this.openKeys].filter((key) => key !== action.key));
    stageActionAnalytics.collapse(this.origin, this.count, action);
  }

  reportTypesOpened(): void {
    stageActionAnalytics.openTypes(this.origin, this.count);
  }
  add(type: string): void {
    const text = type === actionTypes.thank ? textOf('process.action.thanks') : undefined;
    const action = {
      key: crypto.randomUUID(),
      stageId: '',
      trigger: actionTriggers.reached,
      type,
      recipients: [],
      text,
      isNew: true,
    };
    stageActionAnalytics.chooseType(this.origin, this.count, type);
    this.openKeys = new Set([...this.openKeys, action.key]);
    this.addedKey = action.key;
    this.change([...this.edit.value!.actions, action]);
    stageActionAnalytics.add(this.origin, this.count, type);
  }
  set(action: ActionEntry, change: Partial<ActionEntry>): void {
    const { actions } = this.edit.value!;
    this.change(actions.map((one) => (one.key === action.key ? { ...one, ...change } : one)));
  }
  chooseStage(action: ActionEntry, stageId: string): void {
    this.set(action, { stageId });
    stageActionAnalytics.chooseStage(this.origin, this.count, action);
  }
  choosePeople(action: ActionEntry, recipients: string[]): void {
    this.set(action, { recipients });
    stageActionAnalytics.choosePeople(this.origin, this.count);
  }
  remove(action: ActionEntry): void {
    this.change(this.edit.value!.actions.filter(({ key }) => key !== action.key));
    stageActionAnalytics.remove(this.origin, this.count);
  }

  private change(actions: readonly ActionEntry[]) {
    this.edit.change({ actions });
  }

  private async open({ caid, stages }: ActionsDrawerContext): Promise<ActionsForm> {
    const managers = await hiringService.managers({ caid, jobPostId: 'new' });
    this.colleagues = managersIn(managers);
    return formOf(stages);
  }
}
