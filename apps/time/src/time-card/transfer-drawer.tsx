import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { DeviceProfile } from '@vandrel/framework/device';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection, UserCancellationError } from '@vandrel/framework/errors';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import { displayTime, timeOfDay } from '@vandrel/time/clock';
import { punchSources, punchTypes } from '@vandrel/time/codes';
import {
  isBookedAs,
  type LaborLevels,
  loadLaborLevels,
  workDetailsOf,
  workDetailsOfBooking,
} from '@vandrel/time/labor-levels';
import { instantOn, type LastPunch, laterBy } from '@vandrel/time/periods';
import type { PromptAnswer, WorkDetails } from '@vandrel/time/records';
import type { TimeCardShift } from '@vandrel/time/time-cards';
import { TimeField } from '@vandrel/time/time-field';
import { observer } from 'mobx-react-lite';
import { kindOf } from '../punch-clock/punches';
import { loadQuestions } from '../punch-clock/questions';
import { ChangeableWorkDetails } from './changeable-work-details';
import type { TimeCardDrawerContext } from './day-context';
import { laborLevelPickerContext } from './labor-level-picker-context';
import { readLastPunch } from './last-punch';
import { NoteField } from './note-field';
import type { Key } from './texts/en';
import { limitsOf, type TransferLimits } from './transfer-limits';

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.employee.drawers.PostShiftTransferDrawer': TimeCardDrawerContext;
  }
}

interface Transfer extends WorkDetails {
  day: Day;
  time: string;
  note: string;
}

interface TransferDrawerData {
  limits: TransferLimits;
  levels: LaborLevels;
  /** The last punch. It shows the difference between the company's time zone and the browser's. */
  lastPunch: LastPunch;
  /** The shifts of the day so far. */
  shifts: readonly TimeCardShift[];
}

/**
 * Returns the work details at that time, or at the start of the day if no time is entered. The
 * employee can transfer several times, for example back to the first place.
 */
function workDetailsAt({ shifts }: TransferDrawerData, { day, time }: Transfer): WorkDetails {
  const hasStarted = ({ ActualDateTimeIn }: TimeCardShift) =>
    ActualDateTimeIn.slice(0, 16) <= `${day}T${time}`;
  const shift = time ? shifts.findLast(hasStarted) : undefined;
  return workDetailsOfBooking(shift ?? shifts[0]!);
}

function transferDrawer() {
  const drawerData = {} as TransferDrawerData;
  let answers: PromptAnswer[] = [];
  const punch = new IdempotentSave<Transfer, TimeCardShift | undefined>({
    async create(value, requestId) {
      const transfer = {
        TransactionType: punchTypes.TRANSFER,
        EmployeeNote: value.note.trim(),
        ...workDetailsOf(value),
        IsMobileDevice: DeviceProfile.isMobile,
        LocationCoordinates: '0,0,0',
        PunchPromptAnswers: answers.length > 0 ? answers : null,
        PostShiftTransactionDatetime: instantOn(
          `${value.day}T${value.time}:00`,
          drawerData.lastPunch,
        ),
      };
      const headers = { PunchSource: punchSources.EMPLOYEE_STAGE };
      await edit.context!.account.call('EMPLOYEE.PUNCH.ADD_PUNCH', transfer, {
        headers,
        requestId,
      });
      return undefined;
    },
    async find() {
      const { current, reloadCurrentTimeCard } = edit.context!;
      await reloadCurrentTimeCard();
      return current().day.shifts;
    },
    isIt: (shift, value) =>
      shift.ActualDateTimeIn.startsWith(`${value.day}T${value.time}`) &&
      isBookedAs(value, workDetailsOfBooking(shift)),
    refuse: ({ ActualDateTimeIn }) =>
      objection(
        'app.time.employee.postshifttransferdrawer.arrived',
        displayTime(ActualDateTimeIn, edit.context!.preference),
      ),
  });
  const edit = new EditDrawer<Transfer, TimeCardDrawerContext>({
    open: async ({ account, displayDate, current, preference }) => {
      const shifts = current().day.shifts.filter((shift) => shift.IsWorkType);
      const limits = limitsOf(shifts);
      const [levels, lastPunch] = await Promise.all([
        loadLaborLevels(account, displayDate),
        readLastPunch(account, preference),
      ]);
      Object.assign(drawerData, { limits, shifts, levels, lastPunch });
      return { ...workDetailsOfBooking(shifts[0]!), day: limits.firstDay, time: '', note: '' };
    },
    save: async (value, { account, reloadCurrentTimeCard }) => {
      answers = await askQuestions(account);
      await punch.save(value);
      // The drawer with the day below this one has to show the transfer.
      await reloadCurrentTimeCard();
    },
    toast: 'app.time.employee.postshifttransferdrawer.toast',
    onLeave: ({ cause }, { reloadCurrentTimeCard }) => {
      if (cause !== 'saved' && punch.isInDoubt) void reloadCurrentTimeCard();
    },
  });
  /** Asks the company's questions. If the user closes them, the transfer stays open. */
  const askQuestions = async (account: TimeAccount): Promise<PromptAnswer[]> => {
    const prompts = await loadQuestions(punchTypes.TRANSFER, account);
    if (prompts.length === 0) return [];
    const context = { prompts, action: kindOf(punchTypes.TRANSFER).text };
    const answers: PromptAnswer[] | undefined = await edit.openDrawer(
      'vandrel.app.time.employee.drawers.PunchPromptDrawer',
      context,
    );
    if (!answers) throw new UserCancellationError('The questions were left without an answer.');
    return answers;
  };
  return { edit, opened: drawerData, connect: edit.connect };
}

/** Adds a transfer afterwards: the time from which the employee worked elsewhere. */
export const PostShiftTransferDrawer = observer(function PostShiftTransferDrawer() {
  const text = useText<Key>();
  const { edit, opened } = useController(transferDrawer);
  const draw = (value: Transfer) => {
    const { limits, levels } = opened;
    const { preference } = edit.context!;
    const { from, to } = limits.timesOn(value.day);
    const isPossible = from <= value.time && value.time <= to;
    const timeText = (time: string) => displayTime(`${value.day}T${time}:00`, preference);
    const chooseWorkDetails = () =>
      edit.openDrawer(
        'vandrel.app.time.employee.drawers.LaborLevelPickerDrawer',
        laborLevelPickerContext(value, value.day),
      );
    return (
      <>
        <p>{text('app.time.employee.postshifttransferdrawer.text')}</p>
        {limits.firstDay !== limits.lastDay && (
          <QelField
            {...edit.field('day')}
            label="app.time.employee.timecarddrawer.day"
            required
            error="app.time.employee.timecarddrawer.dayMissing"
            autoId="transfer.day"
          >
            {(control) => (
              <input {...control} type="date" min={limits.firstDay} max={limits.lastDay} />
            )}
          </QelField>
        )}
        <TimeField
          {...edit.field('time')}
          label="app.time.employee.timecarddrawer.time"
          preference={preference}
          // The field requires a later time than this one. One minute is subtracted, so that the
          // first minute is allowed.
          earlierTime={timeOfDay(laterBy(-60, `${value.day}T${from}:00`))}
          required
          fault={
            isPossible
              ? undefined
              : text(
                  'app.time.employee.postshifttransferdrawer.transfererror',
                  timeText(from),
                  timeText(to),
                )
          }
          autoId="transfer.time"
        />
        <ChangeableWorkDetails
          levels={levels}
          details={value}
          preference={preference}
          autoId="transfer.where"
          onClick={chooseWorkDetails}
        />
        <NoteField
          {...edit.field('note')}
          label="app.time.employee.timecarddrawer.note"
          autoId="transfer.note"
        />
      </>
    );
  };
  const { value } = edit;
  const formerDetails = value && Object.entries(workDetailsAt(opened, value));
  const hasMoved = formerDetails?.some(([level, id]) => value![level as keyof WorkDetails] !== id);
  return (
    <EditDrawerFrame
      edit={edit}
      title="app.time.employee.timecarddrawer.transfer"
      canSave={hasMoved}
    >
      {draw}
    </EditDrawerFrame>
  );
});
