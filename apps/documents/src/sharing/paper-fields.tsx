import { addDays, type Day, earliest, today } from '@vandrel/core/day';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelField } from '@vandrel/framework/kit/field';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import type { ZrtButton } from '@vandrel/zarnet/button';
import { useEffect, useRef, useState } from 'react';
import type { Key } from '../texts/en';
import { DayField } from './day-field';
import { type Expiry, expiresOn, never, type Reminder, remindersFor } from './expiry';
import { Choices, Setting } from './setting';

interface ExpiryFieldsProps {
  value: Expiry;
  /** It takes the place of one that expires. */
  isExpected?: boolean;
  isClosed?: boolean;
  autoId: string;
  onChange(expiry: Expiry): void;
}

/** Until when a document holds, and when the next one is asked for. Most hold for good: nobody is asked for a day who doesn't want one. */
export function ExpiryFields({ value, isExpected = false, isClosed, autoId, onChange }: ExpiryFieldsProps) {
  const text = useText<Key>();
  const { on, reminder, remindOn } = value;
  const [isWanted, setIsWanted] = useState(isExpected);
  const isOpen = isWanted || on !== undefined;
  const days = useRef<HTMLDivElement>(null);
  const adder = useRef<ZrtButton>(null);
  const hasTurned = useRef(false);
  useEffect(() => {
    if (!hasTurned.current) return;
    hasTurned.current = false;
    // The button that was pressed is gone. What has come in its place takes the focus once it is drawn.
    requestAnimationFrame(() => (adder.current ?? days.current?.querySelector('input'))?.focus());
  }, [isOpen]);
  const turn = (next: boolean) => {
    hasTurned.current = true;
    setIsWanted(next);
    if (!next) onChange(never);
  };
  const now = today('UTC');
  const offered = remindersFor(on, now);
  // One that was chosen earlier stays on show, though its day may have gone by.
  const reminders: readonly Reminder[] = [...offered, ...(offered.includes(reminder) || reminder === 'day' ? [] : [reminder]), 'day'];
  const remind = (next: string) => onChange({ on, reminder: next as Reminder });
  if (!isOpen) {
    return (
      <Setting title="documents.expiry.title" isClosed={isClosed} autoId={`${autoId}.title`}>
        <QelButton
          ref={adder}
          size="small"
          text="documents.expiry.add"
          disabled={isClosed}
          autoId={`${autoId}.expirationDateExpander`}
          onClick={() => turn(true)}
        />
      </Setting>
    );
  }
  return (
    <Setting title="documents.expiry.title" isClosed={isClosed} autoId={`${autoId}.title`}>
      <div ref={days} className="documents-days">
        <DayField
          label="documents.expiry.on"
          name="expirationDate"
          value={on}
          disabled={isClosed}
          autoId={`${autoId}.expirationDate.datepicker`}
          onChange={(day) => {
            // While somebody types, there is none.
            setIsWanted(true);
            onChange(expiresOn(value, day, now));
          }}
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
        <IconButton
          icon="cross-close"
          label={text('documents.expiry.remove')}
          disabled={isClosed}
          data-vndlautoid={`${autoId}.closeExpiration`}
          onClick={() => turn(false)}
        />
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

export function VisibilityFields({ value, isClosed, autoId, onChange }: VisibilityFieldsProps) {
  const [stored] = useState(value.from);
  return (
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
          // From one that has passed, they would see it at once.
          min={earliest(stored)}
          disabled={isClosed}
          autoId={`${autoId}.datepicker`}
          onChange={(from) => onChange({ ...value, from })}
        />
      )}
    </Setting>
  );
}
