import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { type GlobalState, workingCompany } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelField } from '@vandrel/framework/kit/field';
import { FigureInput } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { withPrefix } from '@vandrel/quon/test-ids';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import { measuredTransactions } from '@vandrel/time/codes';
import type { Key } from './texts/en';

export interface ClockSettingsArguments {
  globalState: GlobalState;
  /** Called after the settings are saved, as the clocks' statuses may have changed. */
  refreshCallback?(): void;
}
interface Settings {
  account: TimeAccount;
  onSaved?(): void;
}

const id = withPrefix('ADMIN_HUB', 'OVERVIEW', 'TIME_CLOCK_STATUS_DRAWER');
const textPrefix = 'vandrel.app.time.admin.hub.clockSettings';

function SettingsButton(settings: Settings) {
  const open = () => void openDialog(SettingsDialog, settings, { width: 480 });
  return <QelButton text={`${textPrefix}.open`} autoId={id('SETTINGS_BUTTON')} onClick={open} />;
}

const autoId = 'timeClockStatusSettings';
const secondsPerMinute = 60;
const minutesPerWeek = 7 * 24 * 60;

const clockSettingsForm = ({ data: { account, onSaved }, hide }: DialogProps<Settings>) =>
  new EditForm({
    start: { idle: '', offline: '' },
    save: async ({ idle, offline }) => {
      const transaction = measuredTransactions.UPDATE_ADMIN_STATUS_BOARD_TERMINAL_STATUS;
      const params = {
        idleSeconds: Number(idle) * secondsPerMinute,
        offlineSeconds: Number(offline) * secondsPerMinute,
      };
      await account.call('UPDATEHUBTERMINALSTATUSSETTING', params, { transaction });
      hide();
      onSaved?.();
    },
    toast: `${textPrefix}.saved`,
  });

/**
 * The dialog that sets after how many minutes without contact a clock counts as idle or offline.
 * The fields start empty, as the service doesn't return the current settings.
 */
function SettingsDialog(props: DialogProps<Settings>) {
  const text = useText<Key>();
  const edit = useController(() => clockSettingsForm(props));
  return (
    <EditDialog
      edit={edit}
      title={`${textPrefix}.title`}
      save={`${textPrefix}.save`}
      autoId={autoId}
      onCancel={props.cancel}
    >
      {({ idle }) => (
        <>
          <p>{text(`${textPrefix}.text`)}</p>
          <QelField
            {...edit.field('idle')}
            label={`${textPrefix}.idle`}
            required
            error={`${textPrefix}.idleWrong`}
          >
            {(control) => (
              <FigureInput {...control} type="number" min={1} max={minutesPerWeek - 1} />
            )}
          </QelField>
          <QelField
            {...edit.field('offline')}
            label={`${textPrefix}.offline`}
            required
            error={`${textPrefix}.offlineWrong`}
          >
            {(control) => (
              <FigureInput {...control} type="number" min={Number(idle) + 1} max={minutesPerWeek} />
            )}
          </QelField>
        </>
      )}
    </EditDialog>
  );
}

const settingsOf = ({ globalState, refreshCallback }: ClockSettingsArguments): Settings => ({
  account: timeAccount(workingCompany(globalState)),
  onSaved: refreshCallback,
});

export const TimeClockStatusSettingsButton = withLazyloadBoundary(SettingsButton, {
  mapLoadToProps: settingsOf,
  BusyComponent: () => null,
});
