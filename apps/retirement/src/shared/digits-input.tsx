import { phoneDigits } from '@vandrel/core/phone';
import { maskedToLastDigits } from '@vandrel/framework/rights';
import { type ComponentProps, useLayoutEffect, useRef, useState } from 'react';

/** Returns the digits of a text. The country code 1 of a phone number is removed. */
const digitsIn = phoneDigits;

/**
 * Formats digits, for example as "(###) ###-####". The format ends after the last digit. Digits
 * that don't fit are added at the end.
 */
export function formatDigits(text: string, shape: string): string {
  const digits = digitsIn(text);
  let written = '';
  let count = 0;
  for (const sign of shape) {
    if (count === digits.length) break;
    written += sign === '#' ? digits[count++] : sign;
  }
  return written + digits.slice(count);
}

/**
 * Formats digits while the user types. The cursor stays behind the same digit. Extra digits can't
 * be typed. If they are pasted, all of them are shown, so that the user sees the error instead of
 * the old value.
 */
export function formatDigitsWhileTyping(
  former: string,
  now: string,
  caret: number,
  shape: string,
  inputType = '',
): [text: string, caret: number] {
  const digits = digitsIn(now);
  const most = Math.max(shape.split('#').length - 1, digitsIn(former).length);
  const excess = inputType === 'insertFromPaste' ? 0 : Math.max(0, digits.length - most);
  const text = excess ? former : formatDigits(digits, shape);
  const passed = digitsIn(now.slice(0, caret)).length - excess;
  const upTo = (count: number) => formatDigits(digitsIn(text).slice(0, count), shape).length;
  // Characters of the format can't be deleted, so the cursor moves past them.
  return [
    text,
    inputType === 'deleteContentForward' && text === former ? upTo(passed + 1) - 1 : upTo(passed),
  ];
}

interface ShapedInputProps
  extends Omit<ComponentProps<'input'>, 'ref' | 'value' | 'defaultValue' | 'onChange'> {
  value: string;
  /** Each "#" is one digit. */
  shape: string;
  /** If true, only the last digits are visible unless the field has the focus. */
  isSecret?: boolean;
  onChange(value: string): void;
}

/** A field that formats digits while the user types. */
export function DigitsInput({ value, shape, isSecret, onChange, ...props }: ShapedInputProps) {
  const place = useRef<HTMLInputElement>(null);
  const [isInside, setIsInside] = useState(false);
  const whole = formatDigits(value, shape);
  const shown = isSecret && !isInside ? maskedToLastDigits(whole) : whole;
  // The value isn't set by React, as React would also write it into the HTML.
  useLayoutEffect(() => {
    const input = place.current!;
    if (input.value === shown) return;
    // The Tab key selects the whole value, so that typing replaces it. The new value has to be
    // selected again.
    const isSelected =
      input.selectionEnd! > 0 &&
      input.selectionStart === 0 &&
      input.selectionEnd === input.value.length;
    input.value = shown;
    if (isSelected) input.select();
  }, [shown]);
  return (
    <input
      autoComplete="off"
      inputMode="numeric"
      pattern={`.{${shape.length}}`}
      {...props}
      ref={place}
      onChange={({ currentTarget: input, nativeEvent }) => {
        const { selectionStart, value: now } = input;
        const { inputType } = nativeEvent as InputEvent;
        const [text, caret] = formatDigitsWhileTyping(
          whole,
          now,
          selectionStart ?? now.length,
          shape,
          inputType,
        );
        input.value = text;
        input.setSelectionRange(caret, caret);
        onChange(text);
      }}
      onFocus={() => setIsInside(true)}
      onBlur={(event) => {
        setIsInside(false);
        props.onBlur?.(event);
      }}
    />
  );
}
