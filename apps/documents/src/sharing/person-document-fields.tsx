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
  /** True if the document replaces one that expires. The day field is shown from the start then. */
  isExpected?: boolean;
  isReadOnly?: boolean;
  autoId: string;
  onChange(expiry: Expiry): void;
}

/**
 * The fields for a document's expiry and for the reminder. Most documents never expire, so the
 * fields are hidden until the user adds a date.
 */
export function ExpiryFields({
  value,
  isExpected = false,
  isReadOnly,
  autoId,
  onChange,
}: ExpiryFieldsProps) {
  const text = useText<Key>();
  const { day, reminder, remindOn } = value;
  const [isWanted, setIsWanted] = useState(isExpected);
  const isOpen = isWanted || day !== undefined;
  const days = useRef<HTMLDivElement>(null);
  const addButton = useRef<ZrtButton>(null);
  const mustMoveFocus = useRef(false);
  useEffect(() => {
    if (!mustMoveFocus.current) return;
    mustMoveFocus.current = false;
    // The clicked button disappears, so the focus moves to the element that takes its place, after
    // that is rendered.
    requestAnimationFrame(() =>
      (addButton.current ?? days.current?.querySelector('input'))?.focus(),
    );
  }, [isOpen]);
  const addExpiry = () => {
    mustMoveFocus.current = true;
    setIsWanted(true);
  };
  const removeExpiry = () => {
    mustMoveFocus.current = true;
    setIsWanted(false);
    onChange(noExpiry);
  };
  const now = today('UTC');
  const offered = remindersFor(day, now);
  // The chosen reminder stays in the list, even if its day is in the past.
  const reminders: readonly ExpiryReminder[] = [
    ...offered,
    ...(offered.includes(reminder) || reminder === 'day' ? [] : [reminder]),
    'day',
  ];
  const changeReminder = (next: string) => onChange({ day, reminder: next as ExpiryReminder });
  if (!isOpen) {
    return (
      <Setting title="documents.expiry.title" isReadOnly={isReadOnly} autoId={`${autoId}.title`}>
        <QelButton
          ref={addButton}
          size="small"
          text="documents.expiry.add"
          disabled={isReadOnly}
          autoId={`${autoId}.expirationDateExpander`}
          onClick={addExpiry}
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
            // The day is empty while the user types. This keeps the field visible.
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
            onChange={changeReminder}
          />
        )}
        <IconButton
          icon="cross-close"
          label={text('documents.expiry.remove')}
          disabled={isReadOnly}
          data-vndlautoid={`${autoId}.closeExpiration`}
          onClick={removeExpiry}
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

export interface Visibility {
  isVisible: boolean;
  /** If missing, they see it at once. */
  visibleFrom?: Day;
}

interface VisibilityFieldsProps {
  value: Visibility;
  isReadOnly?: boolean;
  autoId: string;
  onChange(visibility: Visibility): void;
}

export function VisibilityFields({ value, isReadOnly, autoId, onChange }: VisibilityFieldsProps) {
  const [storedDay] = useState(value.visibleFrom);
  return (
    <Setting title="documents.visibility.title" isReadOnly={isReadOnly}>
      <Choices
        value={value.isVisible ? 'YES' : 'NO'}
        options={[
          {
            value: 'NO',
            text: 'documents.visibility.no',
            autoId: `${autoId}.radiobuttons.disablevisibility`,
          },
          {
            value: 'YES',
            text: 'documents.visibility.yes',
            autoId: `${autoId}.radiobuttons.enablevisibility`,
          },
        ]}
        onChange={(choice) => onChange({ ...value, isVisible: choice === 'YES' })}
      />
      {value.isVisible && (
        <OptionalDayField
          label="documents.visibility.from"
          name="visibleDate"
          value={value.visibleFrom}
          // With a day in the past, the person would see the document at once.
          min={earliestSelectableDay(storedDay)}
          disabled={isReadOnly}
          autoId={`${autoId}.datepicker`}
          onChange={(from) => onChange({ ...value, visibleFrom: from })}
        />
      )}
    </Setting>
  );
}
