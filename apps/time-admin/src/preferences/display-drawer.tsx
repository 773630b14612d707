import './preferences.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { logAndSwallow } from '@vandrel/framework/errors';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import { is12Hour } from '@vandrel/time/clock';
import { durationTypes, timeFormats } from '@vandrel/time/codes';
import type { ReportOptions } from '@vandrel/time/letters';
import { observer } from 'mobx-react-lite';
import { savePreference } from '../save-preference';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.admin.preferences';

export interface DisplayDrawerContext {
  /**
   * Called after the preferences are saved. Screens that already show times can then reload them.
   */
  onSaved?(): void;
}
interface EditedDisplay {
  account: TimeAccount;
  levels: NonNullable<ReportOptions['LaborLevels']>;
  time: string;
  duration: string;
  unit: string;
}

async function open(): Promise<EditedDisplay> {
  const account = timeAccount();
  account.forget('preference');
  const logFailure = logAndSwallow('The levels of the company’s units are not known.');
  const [preference, options] = await Promise.all([
    account.preference(),
    account.call('ADMIN.TIMECARD.GET_REPORT_OPTIONS', {}).catch(logFailure),
  ]);
  return {
    account,
    levels: options?.LaborLevels ?? [],
    time: `${timeFormats[is12Hour(preference) ? 'AMPM' : 'MILITARY']}`,
    duration: `${preference.TimeDurationType ?? durationTypes.DECIMAL}`,
    unit: `${preference.DisplayedOrgUnit ?? 0}`,
  };
}

async function save(
  { account, time, duration, unit }: EditedDisplay,
  { onSaved }: DisplayDrawerContext,
): Promise<void> {
  await savePreference(account, {
    TimeFormatType: Number(time),
    TimeDurationType: Number(duration),
    DisplayedOrgUnit: Number(unit),
  });
  onSaved?.();
}

/** The drawer in which users choose how times, durations and organization units are shown. */
export const TaaDisplayPreferencesDrawer = observer(function TaaDisplayPreferencesDrawer() {
  const edit = useController(
    () =>
      new EditDrawer<EditedDisplay, DisplayDrawerContext>({
        open,
        save,
        toast: `${textPrefix}.saved`,
      }),
  );
  return (
    <EditDrawerFrame edit={edit} title={`${textPrefix}.display`}>
      {({ levels }) => (
        <div className="time-display">
          <QelField
            {...edit.field('time')}
            label={`${textPrefix}.time`}
            options={[
              [timeFormats.AMPM, '1:30 PM'],
              [timeFormats.MILITARY, '13:30'],
            ]}
          />
          <QelField
            {...edit.field('duration')}
            label={`${textPrefix}.duration`}
            options={[
              [durationTypes.DECIMAL, '7.50'],
              [durationTypes.MINUTES, '7:30'],
            ]}
          />
          {levels.length > 1 && (
            <QelField
              {...edit.field('unit')}
              label={`${textPrefix}.unit`}
              options={[
                [0, `${textPrefix}.unit.chosen` satisfies Key],
                ...levels.map(
                  ({ LaborLevelID, LaborLevelName = '–' }) =>
                    [LaborLevelID, LaborLevelName] as const,
                ),
              ]}
            />
          )}
        </div>
      )}
    </EditDrawerFrame>
  );
});
