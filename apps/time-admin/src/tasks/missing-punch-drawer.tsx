import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DayField } from '@vandrel/framework/kit/day-field';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { undefinedIfMissing } from '@vandrel/time/account';
import { dayIn, dayStartWallClock, displayTime, timeOfDay } from '@vandrel/time/clock';
import { measuredTransactions } from '@vandrel/time/codes';
import { type LaborLevels, readWorkerLevels } from '@vandrel/time/labor-levels';
import { isChangeNoteRequired } from '@vandrel/time/rights';
import { hasChoice, ShiftBookingFields } from '@vandrel/time/segments-editor';
import type { ShiftToMend } from '@vandrel/time/tasks';
import type { Key as SharedKey } from '@vandrel/time/texts';
import { TimeField } from '@vandrel/time/time-field';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { punchTypeText } from '../status-board/codes';
import type { Key as BoardKey } from '../status-board/texts/en';
import {
  asMendedPunch,
  dayOf,
  faultOf,
  type ProposedPunch,
  proposedPunches,
} from './missing-punches';
import { NoteField } from './note-field';
import { type TaskState, type TaskUsageTracker, taskAnalytics } from './task-analytics';
import type { TaskData } from './task-context';
import { TaskDrawer } from './task-drawer';
import { TaskDrawerFrame } from './task-drawer-frame';
import type { TaskKind } from './task-kind';
import type { Key } from './texts/en';

interface DayToMend {
  shifts: readonly ShiftToMend[];
  levels: LaborLevels | undefined;
  isNoteRequired: boolean;
}
interface EnteredPunches {
  punches: readonly ProposedPunch[];
}
type MissingPunchTask = TaskDrawer<DayToMend, EnteredPunches>;

const subjectOf = ({
  TaskTypeObject: { affectedUserID: UserID = 0, applyToDate = '' },
}: TaskData) => ({
  UserID,
  ApplyToDate: dayStartWallClock(dayIn(applyToDate)),
});

const missingPunch: TaskKind<DayToMend, EnteredPunches> = {
  loadMeasure: {
    name: 'MissingPunch',
    tag: 'MissingPunch',
    transaction: measuredTransactions.LOAD_ADMIN_TASK_MISSINGPUNCH_DRAWER,
  },
  read: async ({ account, task }, step) => {
    const subject = subjectOf(task);
    const [{ Shifts }, levels, access] = await Promise.all([
      account.call(
        'ADMIN.TASKS.GET_MISSING_PUNCHES',
        { ...subject, customerId: task.CustomerID },
        step,
      ),
      readWorkerLevels(account, subject.UserID, dayIn(subject.ApplyToDate)).catch(
        undefinedIfMissing,
      ),
      account.access(),
    ]);
    const shifts = Shifts ?? [];
    if (proposedPunches(shifts).length === 0) return {};
    return { recordToDecide: { shifts, levels, isNoteRequired: isChangeNoteRequired(access) } };
  },
  initialValues: ({ shifts }) => ({ punches: proposedPunches(shifts) }),
  isProposed: true,
  send: ({ account, task, entered }) =>
    account.call('ADMIN.TASKS.ADD_MISSING_PUNCHES', {
      ...subjectOf(task),
      Punches: entered.punches.map(asMendedPunch),
    }),
  toast: ({ entered }) =>
    entered.punches.length === 1
      ? 'vandrel.app.time.admin.tasks.mendedOne'
      : 'vandrel.app.time.admin.tasks.mended',
};

const missingPunchUsageTracker = ({
  facts,
  record,
}: TaskState<DayToMend>): TaskUsageTracker<DayToMend, EnteredPunches> => ({
  trackLeavePrompt: (buttonText) => taskAnalytics.askedAboutPunch(facts, buttonText),
  trackLeaveAnswer: (stays) => taskAnalytics.answeredAboutPunch(facts, stays),
  trackClosing: (_buttonText, cause) => {
    const numberOfPunches = proposedPunches(record?.shifts ?? []).length;
    if (cause === 'cancel') taskAnalytics.cancelPunch({ ...facts, numberOfPunches });
  },
});

export const MissingPunchDrawer = observer(function MissingPunchDrawer() {
  const task = useController(() => new TaskDrawer(missingPunch, missingPunchUsageTracker));
  const { edit } = task;
  const changePunch = (index: number, fields: Partial<ProposedPunch>) => {
    const { punches } = edit.value!;
    edit.change({ punches: punches.with(index, { ...punches[index]!, ...fields }) });
  };
  return (
    <TaskDrawerFrame
      task={task}
      title="vandrel.app.time.admin.tasks.MissingPunch"
      save="vandrel.app.time.admin.tasks.save"
    >
      {({ shifts, levels, isNoteRequired }) => (
        <>
          {edit.context?.isTimeCardLockedOrClosed && (
            <QelAlert status="WARNING" text="vandrel.app.time.admin.tasks.locked" />
          )}
          <Worked task={task} shifts={shifts} />
          {edit.value!.punches.map((punch, index) => (
            <Punch
              key={index}
              name={`punch.${index}`}
              punch={punch}
              levels={levels}
              isNoteRequired={isNoteRequired}
              task={task}
              onChange={(fields) => changePunch(index, fields)}
            />
          ))}
        </>
      )}
    </TaskDrawerFrame>
  );
});

/** Shows the punches of the day, with a question mark for a missing one: "8:02 AM – ?". */
function Worked({
  task: { task, preference },
  shifts,
}: {
  task: MissingPunchTask;
  shifts: readonly ShiftToMend[];
}) {
  const text = useText<Key>();
  const dates = useDates();
  const timeOf = (time?: string | null) => (time ? displayTime(time, preference) : '?');
  return (
    <p className="time-task-worked">
      <strong>{dates.day(task.TaskTypeObject.applyToDate!, 'weekday')}</strong>
      {shifts.map(({ RoundedDateTimeIn, RoundedDateTimeOut }, index) => (
        <span key={index}>
          {text(
            'vandrel.app.time.admin.tasks.worked',
            timeOf(RoundedDateTimeIn),
            timeOf(RoundedDateTimeOut),
          )}
        </span>
      ))}
    </p>
  );
}

interface PunchProps {
  name: string;
  punch: ProposedPunch;
  levels: LaborLevels | undefined;
  isNoteRequired: boolean;
  task: MissingPunchTask;
  onChange(fields: Partial<ProposedPunch>): void;
}

function Punch({
  name,
  punch,
  levels,
  isNoteRequired,
  task: { preference },
  onChange,
}: PunchProps) {
  const text = useText<Key | BoardKey | SharedKey>();
  const [isElsewhere, setIsElsewhere] = useState(false);
  return (
    <fieldset className="time-task-punch">
      <legend>
        {text(punchTypeText(punch.type) ?? 'vandrel.app.time.admin.tasks.MissingPunch')}
      </legend>
      <DayField
        name={`${name}.day`}
        label="vandrel.app.time.admin.tasks.day"
        value={dayOf(punch)}
        required
        onChange={(day) => onChange({ day })}
      />
      <TimeField
        name={`${name}.time`}
        label="vandrel.app.time.admin.tasks.time"
        value={punch.time}
        preference={preference}
        earlierTime={timeOfDay(punch.punchBefore)}
        fault={faultOf(punch)}
        required
        onChange={(time) => onChange({ time })}
      />
      {punch.employeeNote && (
        <Facts>
          <Fact label="vandrel.app.time.admin.tasks.note">{punch.employeeNote}</Fact>
        </Facts>
      )}
      <NoteField
        name={`${name}.note`}
        label="vandrel.app.time.admin.tasks.yourNote"
        value={punch.note}
        required={isNoteRequired}
        onChange={(note) => onChange({ note })}
      />
      {hasChoice(levels) &&
        (isElsewhere ? (
          <ShiftBookingFields
            levels={levels}
            preference={preference}
            autoId={name}
            details={punch.details}
            onChange={(details) => onChange({ details })}
          />
        ) : (
          <p className="time-task-place">
            <small>{punch.unitPath}</small>
            <QelButton
              className="time-task-mode"
              kind="tertiary"
              text={text(
                `vandrel.app.time.admin.tasks.elsewhere${preference?.LLLabel ? '' : '.department'}`,
                preference?.LLLabel,
              )}
              autoId={`${name}.elsewhere`}
              onClick={() => setIsElsewhere(true)}
            />
          </p>
        ))}
    </fieldset>
  );
}
