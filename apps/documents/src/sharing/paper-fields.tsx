import { addDays, type Day, today } from '@vandrel/core/day';
import { QelField } from '@vandrel/framework/kit/field';
import { DayField } from './day-field';
import { type Expiry, expiresOn, type Reminder, remindersFor } from './expiry';
import { Choices, Setting } from './setting';

interface ExpiryFieldsProps {
  value: Expiry;
  isClosed?: boolean;
  autoId: string;
  onChange(expiry: Expiry): void;
}

/** Until when a document holds, and when the next one is asked for. */
export function ExpiryFields({ value, isClosed, autoId, onChange }: ExpiryFieldsProps) {
  const { on, reminder, remindOn } = value;
  const now = today('UTC');
  const offered = remindersFor(on, now);
  // One that was chosen earlier stays on show, though its day may have gone by.
  const reminders: readonly Reminder[] = [...offered, ...(offered.includes(reminder) || reminder === 'day' ? [] : [reminder]), 'day'];
  const remind = (next: string) => onChange({ on, reminder: next as Reminder });
  return (
    <Setting title="documents.expiry.title" isClosed={isClosed} autoId={`${autoId}.title`}>
      <div className="documents-days">
        <DayField
          label="documents.expiry.on"
          name="expirationDate"
          value={on}
          disabled={isClosed}
          autoId={`${autoId}.expirationDate.datepicker`}
          onChange={(day) => onChange(expiresOn(value, day, now))}
        />
        {on && (
          <QelField
            name="reminder"
            label="documents.expiry.remind"
            value={reminder}
            disabled={isClosed}
            autoId={`${autoId}.notificationDate.notificationDateSelection`}
            options={reminders.map((one) => [one, `documents.expiry.remind.${one}`])}
            onChange={remind}
          />
        )}
      </div>
      {on && reminder === 'day' && (
        <DayField
          label="documents.expiry.remindOn"
          name="notificationDate"
          required
          value={remindOn}
          min={addDays(now, 1)}
          max={addDays(on, -1)}
          disabled={isClosed}
          autoId={`${autoId}.notificationDate.notificationDateFlyout.customDatePicker`}
          onChange={(day) => onChange({ on, reminder, remindOn: day })}
        />
      )}
    </Setting>
  );
}

/** Whether the person sees a document themselves. */
export interface Visibility {
  isVisible: boolean;
  /** Left out, at once. */
  from?: Day;
}

interface VisibilityFieldsProps {
  value: Visibility;
  isClosed?: boolean;
  autoId: string;
  onChange(visibility: Visibility): void;
}

export const VisibilityFields = ({ value, isClosed, autoId, onChange }: VisibilityFieldsProps) => (
  <Setting title="documents.visibility.title" isClosed={isClosed}>
    <Choices
      value={value.isVisible ? 'YES' : 'NO'}
      options={[
        { value: 'NO', text: 'documents.visibility.no', autoId: `${autoId}.radiobuttons.disablevisibility` },
        { value: 'YES', text: 'documents.visibility.yes', autoId: `${autoId}.radiobuttons.enablevisibility` },
      ]}
      onChange={(choice) => onChange({ ...value, isVisible: choice === 'YES' })}
    />
    {value.isVisible && (
      <DayField
        label="documents.visibility.from"
        name="visibleDate"
        value={value.from}
        disabled={isClosed}
        autoId={`${autoId}.datepicker`}
        onChange={(from) => onChange({ ...value, from })}
      />
    )}
  </Setting>
);
