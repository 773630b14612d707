import { type Day, today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { IdempotentSave, isRecent } from '@vandrel/framework/idempotent-save';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { userInfo } from '@vandrel/framework/user';
import { isEqual } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { Goal, GoalSaveRequest } from '../data/goals';
import type { NoteTag } from '../data/notes';
import { ownWeid } from '../data/performance-service';
import { EditedFile } from '../notes/edited-file';
import { FileField } from '../notes/file-field';
import { type AttachedFile, isNewFile, openOrShowError } from '../notes/files';
import { isOwn, type NoteSubject } from '../notes/notes-service';
import { TagField } from '../notes/tags';
import type { Key } from '../notes/texts/en';
import { goalTimings } from './analytics';
import { goals, tellGoalsChange, tellGoalsChangeAfter } from './goals-service';

export interface GoalDrawerContext {
  subject: NoteSubject;
  /** Missing for a new goal. */
  goal?: Goal;
}

interface GoalForm {
  title: string;
  description: string;
  startDate: Day;
  endDate: Day;
  tags: readonly NoteTag[];
  file: AttachedFile | undefined;
}

/** In characters. */
const maxDescriptionLength = 5000;

const formOf = (goal: Partial<Goal> = {}): GoalForm => ({
  title: goal.title ?? '',
  description: goal.description ?? '',
  startDate: goal.startDate ?? today(),
  endDate: goal.endDate ?? '',
  tags: goal.tags ?? [],
  file: goal.attachments?.[0],
});

const inputOf = (
  { title, description, startDate, endDate, tags, file }: GoalForm,
  subjectWEId: string,
): GoalSaveRequest => ({
  title: title.trimEnd(),
  description: description.trimEnd(),
  startDate,
  endDate,
  subjectWEId,
  tags: tags.join('|'),
  attachmentFileName: file?.name ?? '',
});

/** True if the saved goal has the same values as the form. */
function isSaved(form: GoalForm, goal: Goal): boolean {
  const comparable = (one: GoalForm) =>
    inputOf({ ...one, tags: one.tags.toSorted() }, goal.subjectWEId);
  return isEqual(comparable(form), comparable(formOf(goal)));
}

class GoalController {
  readonly edit = new EditDrawer<GoalForm, GoalDrawerContext>({
    open: ({ goal }) => (goal ? goals.read(goal).then(formOf) : formOf()),
    loadCurrent: ({ goal }) => goal && goals.read(goal).then(formOf),
    save: (form, context) => this.save(form, context),
    toast: 'vandrel.app.humanresources.drawers.goal.form.goalSuccessfullySaved',
    // The save may have worked and only the response was lost, so the lists reload.
    onLeave: () => {
      if (this.edit.knownRecord.isInDoubt) tellGoalsChange('gdGoalEditDrawer');
    },
  });
  readonly file = new EditedFile(this.edit);
  private readonly updateRequest = new IdempotentRequest();
  private readonly newGoalSave = new IdempotentSave<GoalForm, Goal | undefined>({
    create: async (form, requestId) => {
      const { ssoCaid } = this.edit.context!.subject;
      const weid = await this.loadWeid();
      await goals.create(ssoCaid, { ...inputOf(form, weid), requestId }, form.file);
      return undefined;
    },
    find: () => goals.list(this.edit.context!.subject),
    isIt: (goal, { title }) =>
      isRecent(goal) && goal.createdByUEId === userInfo().guid && goal.title === title.trimEnd(),
    change: (goal, form) => this.change(form, goal),
  });

  connect(place: Place) {
    this.edit.connect(place);
  }

  private async save(form: GoalForm, { goal }: GoalDrawerContext) {
    goalTimings.beginSave();
    try {
      const saving = goal
        ? this.change(form, goal)
        : tellGoalsChangeAfter(this.newGoalSave.save(form), 'gdGoalEditDrawer');
      await this.file.watchSaving(saving);
    } finally {
      goalTimings.endSave();
    }
  }
  private async change(form: GoalForm, goal: Goal): Promise<undefined> {
    // The employee may have completed the goal since the drawer was opened.
    const { subjectWEId, isComplete, completedDate, lastChangedDate } = await goals.read(goal);
    const weid = subjectWEId || (await this.loadWeid());
    const changed = { ...inputOf(form, weid), isComplete, completedDate };
    const hasArrived = async () => {
      const current = await goals.read(goal);
      // A new file may have the same name as the old one, so the date of the last change decides.
      if (isNewFile(form.file) && current.lastChangedDate === lastChangedDate) return false;
      return isSaved(form, current);
    };
    const send = () => goals.update(goal, changed, form.file);
    await tellGoalsChangeAfter(this.updateRequest.send(send, hasArrived), 'gdGoalEditDrawer');
  }
  /** For the user's own goals, the drawer is opened without a `weid`. */
  private async loadWeid(): Promise<string> {
    const { ssoCaid, weid } = this.edit.context!.subject;
    return weid ?? (await ownWeid(ssoCaid)) ?? '';
  }
}

export const GoalDrawer = observer(function GoalDrawer() {
  const text = useText<Key>();
  const { edit, file } = useController(() => new GoalController());
  const { subject, goal } = edit.context ?? {};
  const visibilityText = (goalSubject: NoteSubject) => {
    if (isOwn(goalSubject)) return text('goals.visibility.own');
    return text(
      'vandrel.app.humanresources.drawers.gdGoalEditDrawer.visibility.visibilityInfo.admin',
      goalSubject.workerFirstName ?? text('notes.them'),
    );
  };
  /** Returns undefined for a file that isn't saved yet, or that the service can't return. */
  const downloadOf = (attached: AttachedFile | undefined) => {
    if (!goal || !attached || isNewFile(attached) || !attached.docId) return undefined;
    return () => openOrShowError(() => goals.download(goal, attached));
  };
  return (
    <EditDrawerFrame
      edit={edit}
      title={goal ? 'goals.edit' : 'goals.new'}
      subtitle={subject?.personName}
      canSave={file.canBeSent}
      errorId="save-goal-error"
    >
      {(form) => (
        <div className="notes-form">
          <QelField
            {...edit.field('title')}
            label="goals.title"
            required
            error="goals.titleMissing"
          >
            {(control) => (
              <input
                {...control}
                placeholder={text('vandrel.app.humanresources.drawers.goal.form.titlePlaceholder')}
              />
            )}
          </QelField>
          <Description edit={edit} />
          <div className="notes-days">
            <QelField
              {...edit.field('startDate')}
              type="date"
              label="goals.startDate"
              required
              error="goals.startMissing"
            />
            <QelField {...edit.field('endDate')} label="goals.endDate" error="goals.reversed">
              {(control) => <input {...control} type="date" min={form.startDate} />}
            </QelField>
          </div>
          <TagField {...edit.field('tags')} />
          <FileField
            value={form.file}
            onAdd={() => file.choose()}
            onRemove={file.remove}
            onDownload={downloadOf(form.file)}
          />
          {subject && <p className="notes-hint">{visibilityText(subject)}</p>}
        </div>
      )}
    </EditDrawerFrame>
  );
});

function Description({ edit }: { edit: EditDrawer<GoalForm> }) {
  const text = useText<Key>();
  const field = edit.field('description');
  const { length } = field.value;
  const fault =
    length > maxDescriptionLength ? text('goals.tooLong', maxDescriptionLength, length) : '';
  return (
    <QelField {...field} label="goals.description" error={fault} isWrong={fault !== ''}>
      {(control) => (
        <textarea
          {...control}
          rows={5}
          placeholder={text('vandrel.app.humanresources.drawers.goal.form.descriptionPlaceholder')}
        />
      )}
    </QelField>
  );
}
