import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { DeviceProfile } from '@vandrel/framework/device';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { displayTime } from '@vandrel/time/clock';
import { punchSources, punchTypes, statusTypes } from '@vandrel/time/codes';
import { type LaborLevels, laborLevels } from '@vandrel/time/labor-levels';
import type { WorkDetails } from '@vandrel/time/records';
import { observer } from 'mobx-react-lite';
import type { TimeCardDrawerContext } from './day-context';
import type { Key } from './texts/en';
import { limitsOf, type TransferLimits } from './transfer-limits';
import { WhereLine } from './where-line';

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

interface Opened {
  context: TimeCardDrawerContext;
  limits: TransferLimits;
  levels: LaborLevels;
  /** Where the day was worked so far. */
  before: WorkDetails;
}

function transferDrawer() {
  const opened = {} as Opened;
  const edit = new EditDrawer<Transfer, TimeCardDrawerContext>({
    open: async (context) => {
      const { account, displayDate, current } = context;
      const shifts = current().day.shifts.filter((shift) => shift.IsWorkType);
      const { LLDetailID, JCDetailID, LDDetailID } = shifts[0]!;
      const before = { LaborLevelDetailID: LLDetailID, JobCostingDetailID: JCDetailID, LaborDistributionDetailID: LDDetailID };
      const limits = limitsOf(shifts);
      Object.assign(opened, { context, limits, before, levels: await laborLevels(account, displayDate) });
      return { ...before, day: limits.first, time: '', note: '' };
    },
    save: async (
      { day, time, note, LaborLevelDetailID, JobCostingDetailID, LaborDistributionDetailID },
      { account, reloadCurrentTimeCard },
    ) => {
      const transfer = {
        TransactionType: punchTypes.TRANSFER,
        EmployeeNote: note.trim(),
        LaborLevelDetailID,
        JobCostingDetailID,
        LaborDistributionDetailID,
        IsMobileDevice: DeviceProfile.isMobile,
        LocationCoordinates: '0,0,0',
        PunchPromptAnswers: null,
        // The service is told the instant at which it is that time where the browser stands.
        PostShiftTransactionDatetime: new Date(`${day}T${time}:00`).toISOString(),
      };
      await account.call('EMPLOYEE.PUNCH.ADD_PUNCH', transfer, { headers: { PunchSource: punchSources.EMPLOYEE_STAGE } });
      // The day below shows it.
      await reloadCurrentTimeCard();
    },
    toast: 'app.time.employee.postshifttransferdrawer.toast' satisfies Key,
  });
  return { edit, opened, connect: edit.connect };
}

/** From when on somebody has worked elsewhere, told afterwards. */
export const PostShiftTransferDrawer = observer(function PostShiftTransferDrawer() {
  const text = useText<Key>();
  const { edit, opened } = useController(transferDrawer);
  const draw = (value: Transfer) => {
    const { context, limits, levels } = opened;
    const { from, to } = limits.on(value.day);
    const shown = (time: string) => displayTime(`${value.day}T${time}:00`, context.preference);
    const choose = () =>
      edit.ask('vandrel.app.time.employee.drawers.LaborLevelPickerDrawer', {
        details: value,
        day: value.day,
        location: 'Time Card',
        status: statusTypes.OUT,
      });
    return (
      <>
        <p>{text('app.time.employee.postshifttransferdrawer.text')}</p>
        {limits.first !== limits.last && (
          <QelField
            {...edit.field('day')}
            label={text('app.time.employee.timecarddrawer.day')}
            required
            error={text('app.time.employee.timecarddrawer.dayMissing')}
            autoId="transfer.day"
          >
            {(control) => <input {...control} type="date" min={limits.first} max={limits.last} />}
          </QelField>
        )}
        <QelField
          {...edit.field('time')}
          label={text('app.time.employee.timecarddrawer.time')}
          required
          error={text('app.time.employee.postshifttransferdrawer.transfererror', shown(from), shown(to))}
          autoId="transfer.time"
        >
          {(control) => <input {...control} type="time" min={from} max={to} />}
        </QelField>
        <WhereLine levels={levels} details={value} preference={context.preference} autoId="transfer.where" onChange={choose} />
        <QelField {...edit.field('note')} rows={2} label={text('app.time.employee.timecarddrawer.note')} autoId="transfer.note" />
      </>
    );
  };
  const { value } = edit;
  const hasMoved = value && Object.entries(opened.before).some(([level, id]) => value[level as keyof WorkDetails] !== id);
  return (
    <EditFrame edit={edit} title={text('app.time.employee.timecarddrawer.transfer')} canSave={hasMoved}>
      {draw}
    </EditFrame>
  );
});
