import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { showMessage } from '@vandrel/framework/notifications';
import { without } from 'es-toolkit';
import type { NotificationMethod } from '../data/records';
import { notificationWaysMessage } from '../messages';
import type { NotificationChoice } from './notification';
import { Choices, Explained, Setting, Tick } from './setting';

const prefix = 'vandrel.app.docmanagement.components.workerNotificationOverrides.share';
const id = (part: string) => `${prefix}.${part}`;
const moreId =
  'vandrel.app.docmanagement.components.workerNotificationOverridesComponent.share.option.preferenceOverride.learnMore';

/** The methods in the order in which they are shown. */
const methodFields: readonly { method: NotificationMethod; autoId: string }[] = [
  { method: 'email', autoId: id('preferenceOverride.emailCheckbox') },
  { method: 'sms', autoId: id('preferenceOverride.smsCheckbox') },
  { method: 'mobilePush', autoId: id('preferenceOverride.mobilePushCheckbox') },
  { method: 'messageBoard', autoId: id('preferenceOverride.messageBoardCheckbox') },
];

interface NotificationFieldsProps {
  value: NotificationChoice;
  isReadOnly?: boolean;
  onChange(value: NotificationChoice): void;
}

/**
 * Lets the user choose how readers are notified: by their own preferences, or by the selected
 * methods.
 */
export function NotificationFields({ value, isReadOnly, onChange }: NotificationFieldsProps) {
  const { isOverridden, methods: chosen } = value;
  const tick = (method: NotificationMethod, isOn: boolean) =>
    onChange({ isOverridden, methods: isOn ? [...chosen, method] : without(chosen, method) });
  return (
    <Setting title="documents.notification.title" isReadOnly={isReadOnly}>
      <Choices
        value={isOverridden ? 'override' : 'preference'}
        options={[
          {
            value: 'preference',
            text: 'documents.notification.preference',
            autoId: id('userPreference.radioButton'),
          },
          {
            value: 'override',
            text: 'documents.notification.override',
            tip: 'documents.notification.override.tip',
            tipId: id('preferenceOverride.tooltip'),
            autoId: id('preferenceOverride.radioButton'),
          },
        ]}
        onChange={(choice) => onChange({ ...value, isOverridden: choice === 'override' })}
      />
      {isOverridden && (
        <>
          <div className="documents-methods">
            {methodFields.map(({ method, autoId }) => (
              <Explained key={method} tip={`documents.notification.${method}.tip`}>
                <Tick
                  text={`documents.notification.${method}`}
                  value={chosen.includes(method)}
                  autoId={autoId}
                  onChange={(isOn) => tick(method, isOn)}
                />
              </Explained>
            ))}
          </div>
          <QelAlert
            status="INFORMATION"
            header="documents.notification.legal.title"
            text="documents.notification.legal.text"
            autoId={id('preferenceOverride.legalCompliance')}
          >
            <QelButton
              size="small"
              text="documents.notification.more"
              autoId={moreId}
              onClick={() => void showMessage(notificationWaysMessage())}
            />
          </QelAlert>
        </>
      )}
    </Setting>
  );
}
