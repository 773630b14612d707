import './sync-drawer.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import {
  calendarStatuses,
  calendarTypes,
  reminderTypes,
  syncedDataTypes,
} from '@vandrel/time/codes';
import { observer } from 'mobx-react-lite';
import { type CalendarChoice, CalendarSync } from './calendar-sync';
import type { Key } from './texts/en';

const calendars: readonly [type: number, text: Key][] = [
  [calendarTypes.GOOGLE, 'app.time.sync.google'],
  [calendarTypes.OUTLOOK, 'app.time.sync.outlook'],
  [calendarTypes.APPLE, 'app.time.sync.apple'],
];
const options: readonly [type: number, text: Key][] = [
  [syncedDataTypes.SHIFTS, 'app.time.sync.shifts'],
  [syncedDataTypes.TIME_OFF, 'app.time.sync.timeOff'],
  [syncedDataTypes.HOLIDAYS, 'app.time.sync.holidays'],
];
const reminders: readonly [type: number, text: Key][] = [
  [reminderTypes.NONE, 'app.time.sync.noReminder'],
  [reminderTypes.QUARTER_HOUR, 'app.time.sync.quarter'],
  [reminderTypes.HOUR, 'app.time.sync.hour'],
  [reminderTypes.DAY, 'app.time.sync.day'],
];
/** Stands for a stored password. The service never sends the password itself. */
const passwordMask = '*'.repeat(13);

interface PartProps {
  sync: CalendarSync;
  choice: CalendarChoice;
}

/** Lets the service copy an employee's shifts and days off into a personal calendar. */
export const CalendarSettingsDrawer = observer(function CalendarSettingsDrawer() {
  const text = useText<Key>();
  const sync = useController(() => new CalendarSync());
  const { edit, isRegistered, mustRegister } = sync;
  const draw = (choice: CalendarChoice) => (
    <>
      <p>{text('app.time.sync.text')}</p>
      <State sync={sync} />
      <QelField
        {...edit.field('calendar')}
        label="app.time.sync.which"
        required
        error="app.time.sync.whichMissing"
        onChange={sync.choose}
        disabled={isRegistered}
        empty=""
        options={calendars}
        autoId="calendarSettings.calendar"
      />
      {choice.calendar === `${calendarTypes.APPLE}` && <AppleAccount sync={sync} />}
      {choice.calendar !== '' && <Options sync={sync} choice={choice} />}
    </>
  );
  return (
    <EditDrawerFrame
      edit={edit}
      title="app.time.sync.title"
      save={mustRegister ? 'app.time.sync.connect' : undefined}
      canSave={!edit.value?.calendar || edit.value.data.length > 0}
      actions={
        isRegistered && (
          <QelButton
            kind="tertiary"
            text="app.time.sync.remove"
            waiting={edit.isSending}
            autoId="calendarSettings.remove"
            onClick={() => void sync.remove()}
          />
        )
      }
    >
      {draw}
    </EditDrawerFrame>
  );
});

/** Shows the next step, or an error. */
const State = observer(function State({
  sync: { info, signIn, enterCode },
}: Pick<PartProps, 'sync'>) {
  const text = useText<Key>();
  const { WAITING, WORKING, FAILED } = calendarStatuses;
  const isApple = info.CalendarType === calendarTypes.APPLE;
  const calendar = calendars.find(([type]) => type === info.CalendarType);
  const [, nameKey = 'app.time.sync.google'] = calendar ?? [];
  const name = text(nameKey);
  if (info.StatusType === WORKING)
    return <QelAlert status="SUCCESS" text={text('app.time.sync.working', name)} />;
  if (info.StatusType === FAILED)
    return (
      <QelAlert
        status="ERROR"
        text={isApple ? 'app.time.sync.appleFailed' : 'app.time.sync.signInFailed'}
      />
    );
  if (info.StatusType !== WAITING) return null;
  return (
    <QelAlert
      className="sync-step"
      status="WARNING"
      text={isApple ? 'app.time.sync.waitingCode' : 'app.time.sync.waiting'}
    >
      {isApple ? (
        <QelButton size="small" text="app.time.sync.enterCode" onClick={() => void enterCode()} />
      ) : (
        <QelButton
          size="small"
          text={text('app.time.sync.signIn', name)}
          onClick={() => signIn()}
        />
      )}
    </QelAlert>
  );
});

const AppleAccount = observer(function AppleAccount({
  sync: { edit, isRegistered, mustRegister },
}: Pick<PartProps, 'sync'>) {
  const text = useText<Key>();
  return (
    <>
      <QelField
        {...edit.field('email')}
        label="app.time.sync.email"
        required
        disabled={!mustRegister}
        error="app.time.sync.emailMissing"
        autoId="calendarSettings.email"
      >
        {(control) => <input {...control} type="email" />}
      </QelField>
      <div>
        <QelField
          {...edit.field('password')}
          label="app.time.sync.password"
          required
          disabled={!mustRegister}
          error="app.time.sync.passwordMissing"
          autoId="calendarSettings.password"
        >
          {(control) => (
            <input
              {...control}
              type="password"
              autoComplete="new-password"
              placeholder={isRegistered ? passwordMask : undefined}
            />
          )}
        </QelField>
        {mustRegister && <small>{text('app.time.sync.passwordHint')}</small>}
      </div>
    </>
  );
});

const Options = observer(function Options({ sync: { edit }, choice: { data } }: PartProps) {
  const text = useText<Key>();
  return (
    <fieldset className="sync-options">
      <legend>{text('app.time.sync.what')}</legend>
      {options.map(([type, name]) => {
        const chosenData = data.find(({ FeatureType }) => FeatureType === type);
        const otherData = data.filter((one) => one !== chosenData);
        const choose = (ReminderType: number) =>
          edit.change({ data: [...otherData, { FeatureType: type, ReminderType }] });
        return (
          <div key={type}>
            <QelCheck
              name={`data-${type}`}
              label={name}
              value={chosenData !== undefined}
              onChange={(isChosen) =>
                isChosen ? choose(reminderTypes.NONE) : edit.change({ data: otherData })
              }
            />
            {chosenData && edit.context?.hasReminders && (
              <select
                name={`reminder-${type}`}
                aria-label={text('app.time.sync.reminder', text(name))}
                value={chosenData.ReminderType}
                onChange={({ target }) => choose(Number(target.value))}
              >
                {reminders.map(([reminder, reminderText]) => (
                  <option key={reminder} value={reminder}>
                    {text(reminderText)}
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
