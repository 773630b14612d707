import './preferences.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection } from '@vandrel/framework/errors';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { translator, useText } from '@vandrel/framework/locale';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import { type AlertName, alertRanges, alertTypes } from '@vandrel/time/codes';
import { observer } from 'mobx-react-lite';
import {
  type AlertSettings,
  type AlertSettingsByType,
  alertNames,
  alertsIn,
  channels,
  lacksChannel,
  storedAlerts,
  storedHours,
} from './alerts';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const textPrefix = 'vandrel.app.time.admin.preferences';
const testIdPrefix = 'vandrel.app.time.employeealerts';

interface EditedAlerts {
  account: TimeAccount;
  alerts: AlertSettingsByType;
}

async function open(): Promise<EditedAlerts> {
  const account = timeAccount();
  const stored = await account.rows('GET_EMPLOYEE_ALERT_PREFERENCE', {});
  return { account, alerts: alertsIn(stored) };
}

async function save({ account, alerts }: EditedAlerts): Promise<void> {
  const incomplete = alertNames.find((name) => lacksChannel(alerts[alertTypes[name].id]!));
  if (incomplete)
    throw objection(`${textPrefix}.noChannel`, textOf(`${textPrefix}.alert.${incomplete}`));
  await account.call('ADD_UPDATE_EMPLOYEE_ALERT_PREFERENCE', {
    EmployeeAlerts: storedAlerts(alerts),
  });
}

/** The drawer in which users choose the alerts that they want to get, and how. */
export const TAAEmployeeAlertsDrawer = observer(function TAAEmployeeAlertsDrawer() {
  const edit = useController(
    () => new EditDrawer<EditedAlerts>({ open, save, toast: `${textPrefix}.saved` }),
  );
  return (
    <EditDrawerFrame edit={edit} title={`${textPrefix}.alerts`}>
      {({ alerts }) =>
        alertNames.map((name) => {
          const { id } = alertTypes[name];
          const alert = alerts[id]!;
          const change = (fields: Partial<AlertSettings>) =>
            edit.change({ alerts: { ...alerts, [id]: { ...alert, ...fields } } });
          return <AlertFields key={id} name={name} alert={alert} onChange={change} />;
        })
      }
    </EditDrawerFrame>
  );
});

interface AlertFieldsProps {
  name: AlertName;
  alert: AlertSettings;
  onChange(fields: Partial<AlertSettings>): void;
}

function AlertFields({ name, alert, onChange }: AlertFieldsProps) {
  const text = useText<Key>();
  const { id, hours, hasRange } = alertTypes[name];
  const field = `alertType${id}`;
  const changeSubscription = (isSubscribed: boolean) => {
    const needsChannel = lacksChannel({ ...alert, isSubscribed });
    onChange({ isSubscribed, ...(needsChannel && { browser: true }) });
  };
  return (
    <div className="time-alert" data-testid={`${testIdPrefix}.${field}`}>
      <QelCheck
        name={`${field}.isSubscribed`}
        label={`${textPrefix}.alert.${name}` satisfies Key}
        value={alert.isSubscribed}
        onChange={changeSubscription}
      />
      {alert.isSubscribed && (
        <div>
          <fieldset>
            <legend>{text(`${textPrefix}.channels`)}</legend>
            {channels.map((channel) => (
              <QelCheck
                key={channel}
                name={`${field}.${channel}`}
                label={`${textPrefix}.channel.${channel}` satisfies Key}
                value={alert[channel]}
                onChange={(isOn) => onChange({ [channel]: isOn })}
              />
            ))}
          </fieldset>
          {hours && (
            <QelFigureField
              name={`${field}.hours`}
              label={`${textPrefix}.hours.${name}` as Key}
              value={alert.hours}
              required
              read={(typed) => storedHours(id, typed)}
              error={`${textPrefix}.hoursWrong`}
              onChange={(typed) => onChange({ hours: typed })}
            />
          )}
          {hasRange && (
            <QelField
              name={`${field}.rangeType`}
              label={`${textPrefix}.range`}
              value={`${alert.rangeType}`}
              options={(['DAY', 'WEEK', 'PAY_PERIOD'] as const).map((range) => [
                alertRanges[range],
                `${textPrefix}.range.${range}` satisfies Key,
              ])}
              onChange={(range) => onChange({ rangeType: Number(range) })}
            />
          )}
        </div>
      )}
    </div>
  );
}
