import type { Day } from '@vandrel/core/day';
import { autoIdProps } from '@vandrel/framework/auto-id';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { DayField as AnyDayField } from '@vandrel/framework/kit/day-field';
import { FieldFrame, QelField } from '@vandrel/framework/kit/field';
import { FigureInput } from '@vandrel/framework/kit/figure-field';
import { FormIdContext } from '@vandrel/framework/kit/form';
import { useText } from '@vandrel/framework/locale';
import { useOwnText } from '@vandrel/framework/texts';
import { observer } from 'mobx-react-lite';
import { type ClipboardEvent, useContext, useId, useState } from 'react';
import {
  hasSpecialCharacters,
  maxDescriptionLength,
  withoutSpecialCharacters,
} from '../model/plain-text';
import type { Key } from '../texts/en';

interface DayFieldProps {
  name: string;
  label: Key;
  value: Day | undefined;
  min?: Day;
  max?: Day;
  disabled?: boolean;
  onChange(value: Day | undefined): void;
}

export const RequiredDayField = ({ onChange, ...field }: DayFieldProps) => (
  <AnyDayField {...field} required onChange={(day) => onChange(day || undefined)} />
);

interface CountFieldProps {
  name: string;
  label: Key;
  value: number | undefined;
  min?: number;
  max?: number;
  disabled?: boolean;
  autoId?: string;
  onChange(value: number | undefined): void;
}

/** Returns undefined for "1,5". In number fields, browsers would turn it into 15. */
export const wholeNumber = (text: string): number | undefined =>
  /^\d+$/.test(text.trim()) ? Number(text) : undefined;

/** Prevents pasting, because numbers have to be typed. */
function refuse(event: ClipboardEvent) {
  event.preventDefault();
  event.stopPropagation();
}

/**
 * A field for a whole number, such as a number of days. By default, the highest is 1095, which is
 * three years.
 */
export const CountField = observer(function CountField({
  name,
  label,
  value,
  min = 0,
  max = 1095,
  disabled,
  autoId,
  onChange,
}: CountFieldProps) {
  const text = useText<Key>();
  const id = useId();
  /** Keeps the typed text while it isn't a valid number, because the review can't store it. */
  const [typed, setTyped] = useState('');
  const isWrong = inject(FormManager).isWrong(useContext(FormIdContext), name);
  const rule =
    value === undefined
      ? 'reminderModifier.required'
      : `startModifier.${value < min ? 'minimum' : 'maximum'}Exceeded`;
  const message = isWrong && (
    <span data-vndlautoid={autoId && `${autoId}.${rule}`}>
      {text('reviews.count.wrong', min, max)}
    </span>
  );
  return (
    <FieldFrame
      className="qel-field reviews-count"
      id={id}
      label={label}
      required
      message={message}
      {...autoIdProps(autoId)}
    >
      <FigureInput
        id={id}
        name={name}
        inputMode="numeric"
        isWrong={value === undefined ? typed !== '' : value < min || value > max}
        required
        disabled={disabled}
        aria-invalid={isWrong}
        aria-describedby={isWrong ? `${id}-error` : undefined}
        value={value ?? typed}
        onPasteCapture={refuse}
        onChange={({ target }) => {
          const count = wholeNumber(target.value);
          setTyped(count === undefined ? target.value : '');
          onChange(count);
        }}
      />
    </FieldFrame>
  );
});

interface DescriptionProps {
  /** The ID of the text area. */
  id: string;
  name: string;
  value: string;
  disabled?: boolean;
  onChange(value: string): void;
}

/**
 * A field for a longer text. Removes characters from pasted text that can't be shown everywhere.
 */
export function Description({ id, name, value, disabled, onChange }: DescriptionProps) {
  const text = useText<Key>();
  const own = useOwnText();
  const [wasCut, setWasCut] = useState(false);
  const fault = hasSpecialCharacters(value)
    ? text('reviews.description.special')
    : wasCut && own('qel.core.cut', maxDescriptionLength);
  /** Inserts the pasted text without cutting off the existing one, and puts the cursor after it. */
  const paste = (event: ClipboardEvent<HTMLTextAreaElement>) => {
    event.preventDefault();
    const { currentTarget: field } = event;
    const { selectionStart: start, selectionEnd: end } = field;
    const pasted = withoutSpecialCharacters(event.clipboardData.getData('text'));
    const room = Math.max(0, maxDescriptionLength - (field.value.length - (end - start)));
    field.setRangeText(pasted.slice(0, room), start, end, 'end');
    field.dispatchEvent(new InputEvent('input', { bubbles: true, inputType: 'insertFromPaste' }));
    setWasCut(pasted.length > room);
  };
  return (
    <QelField name={name} label="reviews.description">
      {(control) => (
        <>
          <textarea
            {...control}
            id={id}
            aria-label={text('reviews.description')}
            aria-invalid={hasSpecialCharacters(value)}
            aria-describedby={fault ? `${id}-wrong` : undefined}
            rows={3}
            maxLength={maxDescriptionLength}
            disabled={disabled}
            value={value}
            onPaste={paste}
            onChange={({ target }) => {
              setWasCut(false);
              onChange(target.value);
            }}
          />
          {fault && (
            <small id={`${id}-wrong`} role="alert" slot="error" className="reviews-wrong">
              {fault}
            </small>
          )}
        </>
      )}
    </QelField>
  );
}
