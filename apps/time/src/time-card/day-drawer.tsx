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
import { type LaborLevels, laborLevels, workDetailsOfBooking } from '@vandrel/time/labor-levels';
import type { WorkDetails } from '@vandrel/time/records';
import type { MissingPunchEntry, TimeCardShift } from '@vandrel/time/time-cards';
import { TimeField } from '@vandrel/time/time-field';
import { observer } from 'mobx-react-lite';
import { ChangeableWorkDetails } from './changeable-work-details';
import { approvalButtonFactsOf, type TimeCardDrawerContext } from './day-context';
import { lookOf } from './day-row';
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

interface Opened {
  context: TimeCardDrawerContext;
  gaps(): readonly MissingPunch[];
  /** Undefined if they couldn't be loaded. The day can still be shown. */
  levels: LaborLevels | undefined;
}

function dayDrawer() {
  const opened = {} as Opened;
  const edit = new EditDrawer<ProposedPunchFields, TimeCardDrawerContext>({
    open: async (context) => {
      const { account, displayDate, current } = context;
      const levels = await laborLevels(account, displayDate).catch(
        logAndSwallow('The departments are not known.'),
      );
      const gaps = () => {
        const found = current().canAddMissingPunches ? missingPunchesIn(current().day.shifts) : [];
        return found.length > (account.sentPunches.get(displayDate)?.length ?? 0) ? found : [];
      };
      Object.assign(opened, { context, gaps, levels });
      return { where: {}, ...daysFor(gaps(), { where: {} }) };
    },
    proposed: (value) => daysFor(opened.gaps(), value),
    save: async (value, context) => {
      const punches = getProposedPunches(opened.gaps(), value);
      try {
        await (punches.length > 0 ? savePunches(punches, context) : approveDay(context));
      } catch (error) {
        const { current, preference } = context;
        const { name, message } = error as Error;
        const button = approvalButtonFactsOf(current(), preference);
        timeCardAnalytics.showNotice(current().day.shifts, ['Error', name, message], button);
        throw error;
      }
    },
    onLeft: ({ cause }) => {
      // Another drawer has opened on top of this one, or this one has no content yet.
      if (!cause || cause === 'saved' || !edit.value) return;
      const { shifts, state } = opened.context.current().day;
      const [first] = getProposedPunches(opened.gaps(), edit.value);
      if (first) timeCardAnalytics.cancelPunch(shifts, Number(first.TransactionType) as PunchType);
      else timeCardAnalytics.leaveDay(shifts, state);
    },
  });
  return { edit, opened, connect: edit.connect };
}

function savePunches(
  punches: MissingPunchEntry[],
  { current, displayDate, addMissingPunches }: TimeCardDrawerContext,
) {
  const type = Number(punches[0]!.TransactionType) as PunchType;
  timeCardAnalytics.savePunch(current().day.shifts, type, displayDate);
  return addMissingPunches(punches);
}

/** Approves the day, or withdraws the approval. */
async function approveDay({
  current,
  displayDate,
  approveTheShifts,
}: TimeCardDrawerContext): Promise<void> {
  const { shifts, state } = current().day;
  const isApproval = state !== 'approved';
  await trackOutcome(approveTheShifts(shifts, isApproval), (isDone) =>
    timeCardAnalytics.approveDay(shifts, isApproval, isDone, displayDate),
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
  const gaps = opened.gaps();
  const { displayDate, current } = opened.context;
  const { day, canApprove } = current();
  const title = dates.day(displayDate, 'weekday');
  if (gaps.length === 0 && !canApprove) {
    return (
      <DrawerFrame title={title}>
        <div className="time-card-form">
          <Day opened={opened} edit={edit} />
        </div>
      </DrawerFrame>
    );
  }
  const approval = day.state === 'approved' ? 'unapproveday' : 'approveday';
  return (
    <EditDrawerFrame
      edit={edit}
      title={title}
      save={`app.time.employee.timecarddrawer.${gaps.length > 0 ? 'save' : approval}` satisfies Key}
      canSave={gaps.length === 0 || getProposedPunches(gaps, value).length > 0}
    >
      {() => (
        <>
          <Day opened={opened} edit={edit} />
          {gaps.length > 0 && <small>{text('app.time.employee.timecarddrawer.sent')}</small>}
          {gaps.map((gap) => (
            <Proposal
              key={gap.key}
              gap={gap}
              edit={edit}
              opened={opened}
              isOnly={gaps.length === 1}
            />
          ))}
        </>
      )}
    </EditDrawerFrame>
  );
});

const Day = observer(function Day({
  opened: { context, levels },
  edit,
}: {
  opened: Opened;
  edit: EditDrawer<ProposedPunchFields>;
}) {
  const text = useText<Key>();
  const { account, displayDate, preference, current } = context;
  const { day, isOpen, isRunning, canTransfer } = current();
  const sent = account.sentPunches.get(displayDate)?.map((time) => displayTime(time, preference));
  const { shifts, state, total, managerApproved } = day;
  const where = (shift: TimeCardShift) =>
    levels?.namesOf(workDetailsOfBooking(shift), preference)[0]?.[1];
  const [statusType, status] = lookOf(state ?? 'unapproved', Boolean(sent));
  return (
    <>
      <div className="time-card-day">
        <strong>
          {displayDuration(total, preference)} {text('app.time.card.hours')}
        </strong>
        <QelStatusIndicator statusType={statusType} text={status} />
        {managerApproved && <small>{text('app.time.employee.timecard.approvedByManager')}</small>}
      </div>
      {sent && day.state === 'error' && (
        <QelAlert
          status="INFORMATION"
          text={text('app.time.employee.timecarddrawer.sentAt', sent.join(', '))}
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
              {[where(shift), shift.EmpNoteIn, shift.EmpNoteOut]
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
            edit.ask('vandrel.app.time.employee.drawers.PostShiftTransferDrawer', context)
          }
        />
      )}
    </>
  );
});

const missing: Partial<Record<number, Key>> = {
  2: 'app.time.employee.timecarddrawer.missing.2',
  3: 'app.time.employee.timecarddrawer.missing.3',
  4: 'app.time.employee.timecarddrawer.missing.4',
  5: 'app.time.employee.timecarddrawer.missing.5',
};

interface ProposalProps {
  gap: MissingPunch;
  edit: EditDrawer<ProposedPunchFields>;
  opened: Opened;
  isOnly: boolean;
}

/**
 * The fields for one missing punch. If there are several, the user can leave some empty for later.
 */
const Proposal = observer(function Proposal({
  gap,
  edit,
  opened: { levels, context },
  isOnly,
}: ProposalProps) {
  const text = useText<Key>();
  const { key, type, shift } = gap;
  const details = edit.value!.where[key] ?? workDetailsOfBooking(shift);
  const choose = async () => {
    const chosen: WorkDetails | undefined = await edit.ask(
      'vandrel.app.time.employee.drawers.LaborLevelPickerDrawer',
      laborLevelPickerContext(details, gap.day),
    );
    if (chosen) edit.change({ where: { ...edit.value!.where, [key]: chosen } });
  };
  return (
    <fieldset className="time-card-proposal">
      <legend>{text(missing[type] ?? 'app.time.employee.timecarddrawer.missing.other')}</legend>
      <div>
        <TimeField
          {...edit.field(`time ${key}`)}
          label="app.time.employee.timecarddrawer.time"
          preference={context.preference}
          earlierTime={timeOfDay(gap.previousStart)}
          fault={faultOf(gap, edit.value!)}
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
        onClick={() => void choose()}
      />
      <NoteField
        {...edit.field(`note ${key}`)}
        label="app.time.employee.timecarddrawer.note"
        autoId={`timeCardDrawer.note.${type}`}
      />
    </fieldset>
  );
});
