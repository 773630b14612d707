import { Action } from '@vandrel/framework/action';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import type { RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import type { Goal } from '../data/goals';
import { openOrShowError } from '../notes/files';
import { isOwn, type NoteSubject } from '../notes/notes-service';
import { removeOnceAgreed } from '../notes/removal';
import { goalTimings } from './analytics';
import { goals, onGoalsChange } from './goals-service';

/** The employee whose goals are shown. Without a `weid`, they are the user's own. */
export type GoalListDrawerContext = Partial<NoteSubject>;

/** The area that shows an error if a goal couldn't be completed, with a button to retry. */
export const goalCompletionMessageArea = 'goals-list-error';

export const goalFilters = ['everything', 'open', 'completed'] as const;
const form = 'vandrel.app.humanresources.drawers.goal.form';

export class GoalListController {
  readonly drawer = new DrawerBase<GoalListDrawerContext>();
  readonly load = new Load(async () => {
    goalTimings.beginList();
    const found = await goals.list(this.subject);
    goalTimings.endList();
    return found;
  });
  filter: (typeof goalFilters)[number] = 'everything';
  private readonly toggling = new Action(
    (goal: Goal) => this.toggleCompletion(goal),
    goalCompletionMessageArea,
  );
  private toggledGoal: Goal | undefined = undefined;
  private caid = '';

  constructor() {
    observed(this);
  }

  connect({ id, company }: Place) {
    this.caid = company?.caid ?? '';
    void this.drawer.register(this, { id, init: () => void this.load.clearAndLoad() });
    return [this.load.end, onGoalsChange(this.load.reload)];
  }

  get subject(): NoteSubject {
    const { ssoCaid = this.caid, ...rest } = this.drawer.context ?? {};
    return { ...rest, ssoCaid };
  }
  get goals(): readonly Goal[] {
    const { value = [] } = this.load;
    if (this.filter === 'everything') return value;
    const showsCompleted = this.filter === 'completed';
    return value.filter(({ isComplete }) => isComplete === showsCompleted);
  }

  setFilter(filter: (typeof goalFilters)[number]): void {
    this.filter = filter;
  }
  add(): void {
    void this.drawer.open('vandrel.app.humanresources.drawers.gdGoalEditDrawer', {
      subject: this.subject,
    });
  }
  openComments(goal: Goal): void {
    void this.drawer.open('vandrel.app.humanresources.drawers.gdGoalCommentDrawer', {
      subject: this.subject,
      goal,
    });
  }

  optionsOf(goal: Goal): readonly RowMenuOption[] {
    const mayEdit = goal.canModify !== false;
    const print: RowMenuOption = {
      text: 'notes.print',
      onClick: () => openOrShowError(() => goals.print(goal)),
    };
    const toggle: RowMenuOption = {
      text: goal.isComplete ? 'goals.reopen' : 'goals.complete',
      disabled: this.toggling.isRunning,
      onClick: () => void this.toggling.run(goal),
    };
    const edit: RowMenuOption = { text: 'goals.edit', onClick: () => this.edit(goal) };
    const remove: RowMenuOption = {
      text: 'qel.core.label.delete',
      onClick: () => void this.remove(goal),
    };
    if (mayEdit) return [toggle, print, edit, remove];
    // Employees can complete their goals, even if someone else set them.
    return isOwn(this.subject) ? [toggle, print] : [print];
  }

  retryCompletion(): void {
    if (this.toggledGoal) void this.toggling.run(this.toggledGoal);
  }
  private async toggleCompletion(goal: Goal) {
    this.toggledGoal = goal;
    await goals.toggleCompletion(goal);
    void toast(
      goal.isComplete ? `${form}.goalSuccessfullyReopened` : `${form}.goalSuccessfullyCompleted`,
    );
  }
  private edit(goal: Goal) {
    void this.drawer.open('vandrel.app.humanresources.drawers.gdGoalEditDrawer', {
      subject: this.subject,
      goal,
    });
  }

  private async remove(goal: Goal) {
    const isDeleted = await removeOnceAgreed({
      id: 'delete-goal-error',
      header: 'goals.delete.title',
      text: 'goals.delete.text',
      title: goal.title,
      remove: () => goals.remove(goal),
    });
    if (isDeleted) void toast('goals.deleted');
  }
}
