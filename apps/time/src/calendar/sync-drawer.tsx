import './sync-drawer.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { QelForm } from '@vandrel/framework/kit/form';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { calendarStatuses, calendarTypes, reminderTypes, syncedData } from '@vandrel/time/codes';
import { observer } from 'mobx-react-lite';
import { type CalendarSettingsContext, SyncController } from './sync-controller';
import type { Key } from './texts/en';

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.employee.drawers.CalendarSettingsDrawer': CalendarSettingsContext;
  }
}

const calendars: readonly [type: number, text: Key][] = [
  [calendarTypes.GOOGLE, 'app.time.sync.google'],
  [calendarTypes.OUTLOOK, 'app.time.sync.outlook'],
  [calendarTypes.APPLE, 'app.time.sync.apple'],
];
const options: readonly [type: number, text: Key][] = [
  [syncedData.SHIFTS, 'app.time.sync.shifts'],
  [syncedData.TIME_OFF, 'app.time.sync.timeOff'],
  [syncedData.HOLIDAYS, 'app.time.sync.holidays'],
];
const reminders: readonly [type: number, text: Key][] = [
  [reminderTypes.NONE, 'app.time.sync.noReminder'],
  [reminderTypes.QUARTER_HOUR, 'app.time.sync.quarter'],
  [reminderTypes.HOUR, 'app.time.sync.hour'],
  [reminderTypes.DAY, 'app.time.sync.day'],
];
/** In place of a password that is stored, and never comes back. */
const passwordMask = '*'.repeat(13);

/** Has the service copy somebody's shifts and days off into a calendar of their own. */
export const CalendarSettingsDrawer = observer(function CalendarSettingsDrawer() {
  const text = useText<Key>();
  const sync = useController(() => new SyncController());
  const { form, registration, syncRegistered, mustRegister, isSending, selectedCalendar, selectedDataSyncOptions, drawer } = sync;
  const actions = registration.value && (
    <>
      {syncRegistered && (
        <QelButton
          kind="tertiary"
          text="app.time.sync.remove"
          className="sync-remove"
          waiting={isSending}
          autoId="calendarSettings.remove"
          onClick={() => void sync.unregisterSyncSettings()}
        />
      )}
      <QelButton kind="tertiary" text="qel.core.label.cancel" onClick={() => void drawer.close('cancel')} />
      <QelButton
        kind="primary"
        type="submit"
        form={form}
        text={mustRegister ? 'app.time.sync.connect' : 'qel.core.label.save'}
        loading={isSending}
        disabled={selectedCalendar !== '' && selectedDataSyncOptions.length === 0}
        autoId="calendarSettings.save"
      />
    </>
  );
  return (
    <DrawerFrame title={text('app.time.sync.title')} actions={actions}>
      <QelLoad load={registration} header="app.time.sync.failed">
        {() => <Settings sync={sync} />}
      </QelLoad>
    </DrawerFrame>
  );
});

const Settings = observer(function Settings({ sync }: { sync: SyncController }) {
  const text = useText<Key>();
  const { form, failure, selectedCalendar, syncRegistered, isApple, mustRegister } = sync;
  return (
    <QelForm id={form} onSubmit={sync.save}>
      <p>{text('app.time.sync.text')}</p>
      <State sync={sync} />
      {failure && <QelAlert status="ERROR" text={failure} autoId="calendarSettings.error" />}
      <QelField
        name="calendar"
        label={text('app.time.sync.which')}
        required
        error={text('app.time.sync.whichMissing')}
        value={selectedCalendar}
        onChange={sync.choose}
        autoId="calendarSettings.calendar"
      >
        {(control) => (
          <select {...control} disabled={syncRegistered}>
            <option value="" />
            {calendars.map(([type, name]) => (
              <option key={type} value={type}>
                {text(name)}
              </option>
            ))}
          </select>
        )}
      </QelField>
      {isApple && <AppleAccount sync={sync} canEdit={mustRegister} />}
      {selectedCalendar !== '' && <Options sync={sync} />}
    </QelForm>
  );
});

/** What is still to be done, or has gone wrong. */
const State = observer(function State({ sync }: { sync: SyncController }) {
  const text = useText<Key>();
  const { info, isApple } = sync;
  const { WAITING, WORKING, FAILED } = calendarStatuses;
  const name = text(calendars.find(([type]) => type === info.CalendarType)?.[1] ?? 'app.time.sync.google');
  if (info.StatusType === WORKING) return <QelAlert status="SUCCESS" text={text('app.time.sync.working', name)} />;
  if (info.StatusType === FAILED)
    return <QelAlert status="ERROR" text={isApple ? 'app.time.sync.appleFailed' : 'app.time.sync.signInFailed'} />;
  if (info.StatusType !== WAITING) return null;
  return (
    <QelAlert className="sync-step" status="WARNING" text={isApple ? 'app.time.sync.waitingCode' : 'app.time.sync.waiting'}>
      {isApple ? (
        <QelButton size="small" text="app.time.sync.enterCode" onClick={() => void sync.showAppleVerificationCodePrompt()} />
      ) : (
        <QelButton size="small" text={text('app.time.sync.signIn', name)} onClick={() => sync.signIn()} />
      )}
    </QelAlert>
  );
});

const AppleAccount = observer(function AppleAccount({ sync, canEdit }: { sync: SyncController; canEdit: boolean }) {
  const text = useText<Key>();
  const { appleVerificationEmail, appleVerificationPassword, syncRegistered, write } = sync;
  return (
    <>
      <QelField
        name="email"
        label={text('app.time.sync.email')}
        required
        error={text('app.time.sync.emailMissing')}
        value={appleVerificationEmail}
        onChange={(email) => write({ appleVerificationEmail: email })}
        autoId="calendarSettings.email"
      >
        {(control) => (
          <input
            {...control}
            type="email"
            autoComplete="off"
            disabled={!canEdit}
            aria-invalid={control['aria-invalid'] || sync.invalidEmailAddressProvided}
          />
        )}
      </QelField>
      <div>
        <QelField
          name="password"
          label={text('app.time.sync.password')}
          required
          error={text('app.time.sync.passwordMissing')}
          value={appleVerificationPassword}
          onChange={(password) => write({ appleVerificationPassword: password })}
          autoId="calendarSettings.password"
        >
          {(control) => (
            <input
              {...control}
              type="password"
              autoComplete="new-password"
              disabled={!canEdit}
              placeholder={syncRegistered ? passwordMask : undefined}
            />
          )}
        </QelField>
        {canEdit && <small>{text('app.time.sync.passwordHint')}</small>}
      </div>
    </>
  );
});

const Options = observer(function Options({ sync }: { sync: SyncController }) {
  const text = useText<Key>();
  const { selectedDataSyncOptions, toggle, remind, drawer } = sync;
  return (
    <fieldset className="sync-options">
      <legend>{text('app.time.sync.what')}</legend>
      {options.map(([type, name]) => {
        const chosen = selectedDataSyncOptions.find(({ FeatureType }) => FeatureType === type);
        return (
          <div key={type}>
            <QelCheck name={`data-${type}`} label={text(name)} value={chosen !== undefined} onChange={(isIn) => toggle(type, isIn)} />
            {chosen && drawer.context?.hasReminders && (
              <select
                name={`reminder-${type}`}
                aria-label={text('app.time.sync.reminder', text(name))}
                value={chosen.ReminderType}
                onChange={({ target }) => remind(type, Number(target.value))}
              >
                {reminders.map(([reminder, words]) => (
                  <option key={reminder} value={reminder}>
                    {text(words)}
                  </option>
                ))}
              </select>
            )}
          </div>
        );
      })}
    </fieldset>
  );
});
