import { addDays, type Day, earliestSelectableDay, today } from '@vandrel/core/day';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelField } from '@vandrel/framework/kit/field';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import type { ZrtButton } from '@vandrel/zarnet/button';
import { useEffect, useRef, useState } from 'react';
import type { Key } from '../texts/en';
import { OptionalDayField } from './day-field';
import { type Expiry, type ExpiryReminder, noExpiry, remindersFor, withExpiryDay } from './expiry';
import { Choices, Setting } from './setting';

interface ExpiryFieldsProps {
  value: Expiry;
  /** It takes the place of one that expires. */
  isExpected?: boolean;
  isReadOnly?: boolean;
  autoId: string;
  onChange(expiry: Expiry): void;
}

/** Until when a document holds, and when the next one is asked for. Most hold for good: nobody is asked for a day who doesn't want one. */
export function ExpiryFields({ value, isExpected = false, isReadOnly, autoId, onChange }: ExpiryFieldsProps) {
  const text = useText<Key>();
  const { day, reminder, remindOn } = value;
  const [isWanted, setIsWanted] = useState(isExpected);
  const isOpen = isWanted || day !== undefined;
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
    if (!next) onChange(noExpiry);
  };
  const now = today('UTC');
  const offered = remindersFor(day, now);
  // One that was chosen earlier stays on show, though its day may have gone by.
  const reminders: readonly ExpiryReminder[] = [...offered, ...(offered.includes(reminder) || reminder === 'day' ? [] : [reminder]), 'day'];
  const remind = (next: string) => onChange({ day, reminder: next as ExpiryReminder });
  if (!isOpen) {
    return (
      <Setting title="documents.expiry.title" isReadOnly={isReadOnly} autoId={`${autoId}.title`}>
        <QelButton
          ref={adder}
          size="small"
          text="documents.expiry.add"
          disabled={isReadOnly}
          autoId={`${autoId}.expirationDateExpander`}
          onClick={() => turn(true)}
        />
      </Setting>
    );
  }
  return (
    <Setting title="documents.expiry.title" isReadOnly={isReadOnly} autoId={`${autoId}.title`}>
      <div ref={days} className="documents-days">
        <OptionalDayField
          label="documents.expiry.on"
          name="expirationDate"
          value={day}
          disabled={isReadOnly}
          autoId={`${autoId}.expirationDate.datepicker`}
          onChange={(day) => {
            // While somebody types, there is none.
            setIsWanted(true);
            onChange(withExpiryDay(value, day, now));
          }}
        />
        {day && (
          <QelField
            name="reminder"
            label="documents.expiry.remind"
            value={reminder}
            disabled={isReadOnly}
            autoId={`${autoId}.notificationDate.notificationDateSelection`}
            options={reminders.map((one) => [one, `documents.expiry.remind.${one}`])}
            onChange={remind}
          />
        )}
        <IconButton
          icon="cross-close"
          label={text('documents.expiry.remove')}
          disabled={isReadOnly}
          data-vndlautoid={`${autoId}.closeExpiration`}
          onClick={() => turn(false)}
        />
      </div>
      {day && reminder === 'day' && (
        <OptionalDayField
          label="documents.expiry.remindOn"
          name="notificationDate"
          required
          value={remindOn}
          min={addDays(now, 1)}
          max={addDays(day, -1)}
          disabled={isReadOnly}
          autoId={`${autoId}.notificationDate.notificationDateFlyout.customDatePicker`}
          onChange={(next) => onChange({ day, reminder, remindOn: next })}
        />
      )}
    </Setting>
  );
}

/** Whether the person sees a document themselves. */
export interface Visibility {
  isVisible: boolean;
  /** Left out, at once. */
  visibleFrom?: Day;
}

interface VisibilityFieldsProps {
  value: Visibility;
  isReadOnly?: boolean;
  autoId: string;
  onChange(visibility: Visibility): void;
}

export function VisibilityFields({ value, isReadOnly, autoId, onChange }: VisibilityFieldsProps) {
  const [stored] = useState(value.visibleFrom);
  return (
    <Setting title="documents.visibility.title" isReadOnly={isReadOnly}>
      <Choices
        value={value.isVisible ? 'YES' : 'NO'}
        options={[
          { value: 'NO', text: 'documents.visibility.no', autoId: `${autoId}.radiobuttons.disablevisibility` },
          { value: 'YES', text: 'documents.visibility.yes', autoId: `${autoId}.radiobuttons.enablevisibility` },
        ]}
        onChange={(choice) => onChange({ ...value, isVisible: choice === 'YES' })}
      />
      {value.isVisible && (
        <OptionalDayField
          label="documents.visibility.from"
          name="visibleDate"
          value={value.visibleFrom}
          // From one that has passed, they would see it at once.
          min={earliestSelectableDay(stored)}
          disabled={isReadOnly}
          autoId={`${autoId}.datepicker`}
          onChange={(from) => onChange({ ...value, visibleFrom: from })}
        />
      )}
    </Setting>
  );
}
