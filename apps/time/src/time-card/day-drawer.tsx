import { trackOutcome } from '@vandrel/framework/analytics';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { logAndSwallow } from '@vandrel/framework/errors';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { displayDuration, displayTime, timeOfDay } from '@vandrel/time/clock';
import type { PunchType } from '@vandrel/time/codes';
import {
  type LaborLevels,
  loadLaborLevels,
  workDetailsOfBooking,
} from '@vandrel/time/labor-levels';
import type { WorkDetails } from '@vandrel/time/records';
import type { MissingPunchEntry, TimeCardShift } from '@vandrel/time/time-cards';
import { TimeField } from '@vandrel/time/time-field';
import { observer } from 'mobx-react-lite';
import { ChangeableWorkDetails } from './changeable-work-details';
import { approvalButtonFactsOf, type TimeCardDrawerContext } from './day-context';
import { statusOf } from './day-row';
import { laborLevelPickerContext } from './labor-level-picker-context';
import { NoteField } from './note-field';
import {
  daysFor,
  faultOf,
  getProposedPunches,
  type MissingPunch,
  missingPunchesIn,
  type ProposedPunchFields,
} from './proposed-punches';
import { ShiftTimes } from './shift-times';
import type { Key } from './texts/en';
import { timeCardAnalytics } from './time-card-analytics';

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.employee.drawers.TimeCardDrawer': TimeCardDrawerContext;
  }
}

interface DayDrawerData {
  context: TimeCardDrawerContext;
  missingPunches(): readonly MissingPunch[];
  /** Undefined if they couldn't be loaded. The day can still be shown. */
  levels: LaborLevels | undefined;
}

function dayDrawer() {
  const drawerData = {} as DayDrawerData;
  const edit = new EditDrawer<ProposedPunchFields, TimeCardDrawerContext>({
    open: async (context) => {
      const { account, displayDate, current } = context;
      const levels = await loadLaborLevels(account, displayDate).catch(
        logAndSwallow('The departments are not known.'),
      );
      const missingPunches = () => {
        const { canAddMissingPunches, day } = current();
        if (!canAddMissingPunches) return [];
        const punches = missingPunchesIn(day.shifts);
        // Punches that were sent stay missing until a manager approves them.
        const sentCount = account.sentPunches.get(displayDate)?.length ?? 0;
        return punches.length > sentCount ? punches : [];
      };
      Object.assign(drawerData, { context, missingPunches, levels });
      const value = { changedDetails: {} };
      return { ...value, ...daysFor(missingPunches(), value) };
    },
    proposed: (value) => daysFor(drawerData.missingPunches(), value),
    save: async (value, context) => {
      const punches = getProposedPunches(drawerData.missingPunches(), value);
      try {
        await (punches.length > 0 ? savePunches(punches, context) : approveDay(context));
      } catch (error) {
        const { current, preference } = context;
        const button = approvalButtonFactsOf(current(), preference);
        timeCardAnalytics.showError(current().day.shifts, error as Error, button);
        throw error;
      }
    },
    onLeave: ({ cause }) => {
      // Another drawer has opened on top of this one, or this one has no content yet.
      if (!cause || cause === 'saved' || !edit.value) return;
      const { shifts, state } = drawerData.context.current().day;
      const [firstPunch] = getProposedPunches(drawerData.missingPunches(), edit.value);
      if (firstPunch) timeCardAnalytics.cancelPunch(shifts, typeOf(firstPunch));
      else timeCardAnalytics.leaveDay(shifts, state);
    },
  });
  return { edit, opened: drawerData, connect: edit.connect };
}

const typeOf = ({ TransactionType }: MissingPunchEntry) => Number(TransactionType) as PunchType;

function savePunches(
  punches: MissingPunchEntry[],
  { current, displayDate, addMissingPunches }: TimeCardDrawerContext,
) {
  timeCardAnalytics.savePunch(current().day.shifts, typeOf(punches[0]!), displayDate);
  return addMissingPunches(punches);
}

/** Approves the day, or withdraws the approval. */
async function approveDay({
  current,
  displayDate,
  approveTheShifts,
}: TimeCardDrawerContext): Promise<void> {
  const { shifts, state } = current().day;
  const isApproved = state !== 'approved';
  await trackOutcome(approveTheShifts(shifts, { isApproved }), (isDone) =>
    timeCardAnalytics.approveDay(shifts, isApproved, isDone, displayDate),
  );
}

/** Shows one day of the time card: its shifts, missing punches and approval. */
export const TimeCardDrawer = observer(function TimeCardDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const { edit, opened } = useController(dayDrawer);
  const { value } = edit;
  if (!value)
    return <EditDrawerFrame edit={edit} title="app.time.card.title" children={() => null} />;
  const missingPunches = opened.missingPunches();
  const { displayDate, current } = opened.context;
  const { day, canApprove } = current();
  const title = dates.day(displayDate, 'weekday');
  if (missingPunches.length === 0 && !canApprove) {
    return (
      <DrawerFrame title={title}>
        <div className="time-card-form">
          <Day drawerData={opened} edit={edit} />
        </div>
      </DrawerFrame>
    );
  }
  const approvalAction = day.state === 'approved' ? 'unapproveday' : 'approveday';
  const action = missingPunches.length > 0 ? 'save' : approvalAction;
  return (
    <EditDrawerFrame
      edit={edit}
      title={title}
      save={`app.time.employee.timecarddrawer.${action}` satisfies Key}
      canSave={missingPunches.length === 0 || getProposedPunches(missingPunches, value).length > 0}
    >
      {() => (
        <>
          <Day drawerData={opened} edit={edit} />
          {missingPunches.length > 0 && (
            <small>{text('app.time.employee.timecarddrawer.sent')}</small>
          )}
          {missingPunches.map((missingPunch) => (
            <Proposal
              key={missingPunch.key}
              missingPunch={missingPunch}
              edit={edit}
              drawerData={opened}
              isOnly={missingPunches.length === 1}
            />
          ))}
        </>
      )}
    </EditDrawerFrame>
  );
});

const Day = observer(function Day({
  drawerData: { context, levels },
  edit,
}: {
  drawerData: DayDrawerData;
  edit: EditDrawer<ProposedPunchFields>;
}) {
  const text = useText<Key>();
  const { account, displayDate, preference, current } = context;
  const { day, isOpen, isRunning, canTransfer } = current();
  const sentTimes = account.sentPunches
    .get(displayDate)
    ?.map((time) => displayTime(time, preference));
  const { shifts, state, total, managerApproved } = day;
  /** Usually the department. */
  const firstLevelNameOf = (shift: TimeCardShift) => {
    const [firstLevel] = levels?.namesOf(workDetailsOfBooking(shift), preference) ?? [];
    const [, name] = firstLevel ?? [];
    return name;
  };
  const { statusType, statusText } = statusOf(state ?? 'unapproved', {
    isSent: sentTimes !== undefined,
  });
  return (
    <>
      <div className="time-card-day">
        <strong>
          {displayDuration(total, preference)} {text('app.time.card.hours')}
        </strong>
        <QelStatusIndicator statusType={statusType} text={statusText} />
        {managerApproved && <small>{text('app.time.employee.timecard.approvedByManager')}</small>}
      </div>
      {sentTimes && state === 'error' && (
        <QelAlert
          status="INFORMATION"
          text={text('app.time.employee.timecarddrawer.sentAt', sentTimes.join(', '))}
        />
      )}
      {!isOpen && <QelAlert status="INFORMATION" text="app.time.employee.timecarddrawer.locked" />}
      {isOpen && isRunning && preference.TimeCardApprovalsEnabled && (
        <QelAlert status="INFORMATION" text="app.time.employee.timecarddrawer.running" />
      )}
      <QelCardList className="time-card-shift">
        {shifts.map((shift) => (
          <li key={shift.TimeSlicePostID}>
            <span>
              <ShiftTimes shift={shift} preference={preference} />
              {[firstLevelNameOf(shift), shift.EmpNoteIn, shift.EmpNoteOut]
                .filter(Boolean)
                .map((line, index) => (
                  <small key={index} className="time-card-line">
                    {line}
                  </small>
                ))}
            </span>
            {shift.TimeDurationSeconds > 0 && (
              <span className="time-card-hours">
                {displayDuration(shift.TimeDurationSeconds, preference)}{' '}
                <small>{text('app.time.card.hours')}</small>
              </span>
            )}
          </li>
        ))}
      </QelCardList>
      {canTransfer && levels && !levels.isEmpty && (
        <QelButton
          kind="tertiary"
          icon="cross-plus"
          text="app.time.employee.timecarddrawer.transfer"
          autoId="timeCardDrawer.transfer"
          className="time-card-transfer"
          onClick={() =>
            edit.openDrawer('vandrel.app.time.employee.drawers.PostShiftTransferDrawer', context)
          }
        />
      )}
    </>
  );
});

/** The headings, by the type of the missing punch. */
const missingPunchTexts: Partial<Record<number, Key>> = {
  2: 'app.time.employee.timecarddrawer.missing.2',
  3: 'app.time.employee.timecarddrawer.missing.3',
  4: 'app.time.employee.timecarddrawer.missing.4',
  5: 'app.time.employee.timecarddrawer.missing.5',
};

interface ProposalProps {
  missingPunch: MissingPunch;
  edit: EditDrawer<ProposedPunchFields>;
  drawerData: DayDrawerData;
  isOnly: boolean;
}

/**
 * The fields for one missing punch. If there are several, the user can leave some empty for later.
 */
const Proposal = observer(function Proposal({
  missingPunch,
  edit,
  drawerData: { levels, context },
  isOnly,
}: ProposalProps) {
  const text = useText<Key>();
  const { key, type, shift } = missingPunch;
  const details = edit.value!.changedDetails[key] ?? workDetailsOfBooking(shift);
  const chooseWorkDetails = async () => {
    const chosen: WorkDetails | undefined = await edit.openDrawer(
      'vandrel.app.time.employee.drawers.LaborLevelPickerDrawer',
      laborLevelPickerContext(details, missingPunch.day),
    );
    if (chosen) edit.change({ changedDetails: { ...edit.value!.changedDetails, [key]: chosen } });
  };
  return (
    <fieldset className="time-card-proposal">
      <legend>
        {text(missingPunchTexts[type] ?? 'app.time.employee.timecarddrawer.missing.other')}
      </legend>
      <div>
        <TimeField
          {...edit.field(`time ${key}`)}
          label="app.time.employee.timecarddrawer.time"
          preference={context.preference}
          earlierTime={timeOfDay(missingPunch.previousStart)}
          fault={faultOf(missingPunch, edit.value!)}
          required={isOnly}
          autoId={`timeCardDrawer.time.${type}`}
        />
        <QelField
          {...edit.field(`day ${key}`)}
          type="date"
          label="app.time.employee.timecarddrawer.day"
          required
          error="app.time.employee.timecarddrawer.dayMissing"
          autoId={`timeCardDrawer.day.${type}`}
        />
      </div>
      <ChangeableWorkDetails
        levels={levels}
        details={details}
        preference={context.preference}
        autoId={`timeCardDrawer.where.${type}`}
        onClick={() => void chooseWorkDetails()}
      />
      <NoteField
        {...edit.field(`note ${key}`)}
        label="app.time.employee.timecarddrawer.note"
        autoId={`timeCardDrawer.note.${type}`}
      />
    </fieldset>
  );
});
