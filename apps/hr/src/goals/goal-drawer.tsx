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

const longest = 5000;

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
  const [entered, stored] = [form, formOf(goal)].map((one) =>
    inputOf({ ...one, tags: one.tags.toSorted() }, goal.subjectWEId),
  );
  return isEqual(entered, stored);
}

class GoalController {
  readonly edit = new EditDrawer<GoalForm, GoalDrawerContext>({
    open: ({ goal }) => (goal ? goals.read(goal).then(formOf) : formOf()),
    now: ({ goal }) => goal && goals.read(goal).then(formOf),
    save: (form, context) => this.save(form, context),
    toast: 'vandrel.app.humanresources.drawers.goal.form.goalSuccessfullySaved',
    // The save may have worked and only the response was lost, so the lists reload.
    onLeft: () => {
      if (this.edit.known.isInDoubt) tellGoalsChange('gdGoalEditDrawer');
    },
  });
  readonly file = new EditedFile(this.edit);
  private readonly changing = new IdempotentRequest();
  private readonly entry = new IdempotentSave<GoalForm, Goal | undefined>({
    create: async (form, requestId) => {
      const { ssoCaid } = this.edit.context!.subject;
      return void (await goals.create(
        ssoCaid,
        { ...inputOf(form, await this.weid()), requestId },
        form.file,
      ));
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
      await this.file.watchSaving(
        goal
          ? this.change(form, goal)
          : tellGoalsChangeAfter(this.entry.save(form), 'gdGoalEditDrawer'),
      );
    } finally {
      goalTimings.endSave();
    }
  }
  private async change(form: GoalForm, goal: Goal): Promise<undefined> {
    // The employee may have completed the goal since the drawer was opened.
    const { subjectWEId, isComplete, completedDate, lastChangedDate } = await goals.read(goal);
    const changed = {
      ...inputOf(form, subjectWEId || (await this.weid())),
      isComplete,
      completedDate,
    };
    const isThere = async () => {
      const now = await goals.read(goal);
      // The new file may have the same name as the old one, so the date of the last change decides.
      const isFileThere =
        !form.file || !isNewFile(form.file) || now.lastChangedDate !== lastChangedDate;
      return isFileThere && isSaved(form, now);
    };
    await tellGoalsChangeAfter(
      this.changing.send(() => goals.update(goal, changed, form.file), isThere),
      'gdGoalEditDrawer',
    );
  }
  /** For the user's own goals, the drawer is opened without a `weid`. */
  private async weid(): Promise<string> {
    const { ssoCaid, weid } = this.edit.context!.subject;
    return weid ?? (await ownWeid(ssoCaid)) ?? '';
  }
}

export const GoalDrawer = observer(function GoalDrawer() {
  const text = useText<Key>();
  const { edit, file } = useController(() => new GoalController());
  const { subject, goal } = edit.context ?? {};
  const seenBy = (of: NoteSubject) =>
    isOwn(of)
      ? text('goals.visibility.own')
      : text(
          'vandrel.app.humanresources.drawers.gdGoalEditDrawer.visibility.visibilityInfo.admin',
          of.workerFirstName ?? text('notes.them'),
        );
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
            onDownload={
              goal && form.file && !isNewFile(form.file) && form.file.docId
                ? () =>
                    openOrShowError(() =>
                      goals.download(goal, form.file as Goal['attachments'][number]),
                    )
                : undefined
            }
          />
          {subject && <p className="notes-hint">{seenBy(subject)}</p>}
        </div>
      )}
    </EditDrawerFrame>
  );
});

function Description({ edit }: { edit: EditDrawer<GoalForm> }) {
  const text = useText<Key>();
  const field = edit.field('description');
  const { length } = field.value;
  const fault = length > longest ? text('goals.tooLong', longest, length) : '';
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
