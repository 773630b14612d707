import { type DialogProps, IVandrelDialogService } from '@vandrel/framework/dialogs';
import { type GlobalState, workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { Failure } from '@vandrel/framework/kit/failure';
import { QelField } from '@vandrel/framework/kit/field';
import { QelForm } from '@vandrel/framework/kit/form';
import { useText } from '@vandrel/framework/locale';
import { ToastFactory } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { withPrefix } from '@vandrel/quon/test-ids';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import { transactions } from '@vandrel/time/codes';
import { Fragment, useState } from 'react';
import type { Key } from './texts/en';

/** With what a host loads the button. */
export interface ClockSettingsArguments {
  globalState: GlobalState;
  /** The statuses may have changed. */
  refreshCallback?(): void;
}
interface Settings {
  account: TimeAccount;
  onSaved?(): void;
}

const id = withPrefix('ADMIN_HUB', 'OVERVIEW', 'TIME_CLOCK_STATUS_DRAWER');
const own = 'vandrel.app.time.admin.hub.clockSettings';

function SettingsButton(settings: Settings) {
  const open = () => void inject(IVandrelDialogService).open({ view: SettingsDialog, data: settings, width: 480, closeByEscape: true });
  return <QelButton text={`${own}.open` satisfies Key} autoId={id('SETTINGS_BUTTON')} onClick={open} />;
}

const form = 'timeClockStatusSettings';
const minute = 60;
const mostMinutes = 7 * 24 * 60;

/** After how long a silent clock counts as idle, and as offline. The service does not tell what holds so far. */
function SettingsDialog({ data: { account, onSaved }, hide, cancel }: DialogProps<Settings>) {
  const text = useText<Key>();
  const [idle, setIdle] = useState('');
  const [offline, setOffline] = useState('');
  const [isSaving, setIsSaving] = useState(false);
  const [failure, setFailure] = useState<unknown>();
  const save = async () => {
    setIsSaving(true);
    setFailure(undefined);
    try {
      const transaction = transactions.UPDATE_ADMIN_STATUS_BOARD_TERMINAL_STATUS;
      const params = { idleSeconds: Number(idle) * minute, offlineSeconds: Number(offline) * minute };
      await account.call('UPDATEHUBTERMINALSTATUSSETTING', params, { transaction });
      hide();
      onSaved?.();
      void inject(ToastFactory).showSimpleToast(`${own}.saved` satisfies Key);
    } catch (error) {
      Tracker.errors.log(error);
      setFailure(error);
      setIsSaving(false);
    }
  };
  const actions = (
    <>
      <QelButton kind="tertiary" text="qel.core.label.cancel" waiting={isSaving} onClick={() => cancel()} />
      <QelButton kind="primary" type="submit" form={form} text={`${own}.save`} loading={isSaving} />
    </>
  );
  return (
    <DialogFrame title={text(`${own}.title`)} actions={actions} autoId={form}>
      <QelForm id={form} onSubmit={save}>
        <p>{text(`${own}.text`)}</p>
        {failure !== undefined && <Failure error={failure} />}
        <QelField name="idle" label={`${own}.idle`} required error={`${own}.idleWrong`} value={idle} onChange={setIdle}>
          {(control) => <input {...control} type="number" min={1} max={mostMinutes - 1} />}
        </QelField>
        <QelField name="offline" label={`${own}.offline`} required error={`${own}.offlineWrong`} value={offline} onChange={setOffline}>
          {(control) => <input {...control} type="number" min={Number(idle) + 1} max={mostMinutes} />}
        </QelField>
      </QelForm>
    </DialogFrame>
  );
}

const load = ({ globalState, refreshCallback }: ClockSettingsArguments): Settings => ({
  account: timeAccount(workingCompany(globalState)),
  onSaved: refreshCallback,
});

/** Opens the settings that decide which time clocks count as idle or offline. */
export const TimeClockStatusSettingsButton = withLazyloadBoundary(SettingsButton, Fragment, load, { BusyComponent: () => null });
