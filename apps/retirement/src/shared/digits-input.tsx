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
  let formatted = '';
  let usedDigits = 0;
  for (const sign of shape) {
    if (usedDigits === digits.length) break;
    formatted += sign === '#' ? digits[usedDigits++] : sign;
  }
  return formatted + digits.slice(usedDigits);
}

interface TypedText {
  /** The text in the field before and after the user has changed it. */
  formerText: string;
  newText: string;
  /** The position of the cursor in `newText`. */
  caret: number;
  shape: string;
  /** The `inputType` of the browser's event. */
  inputType?: string;
}

/**
 * Formats digits while the user types. The cursor stays behind the same digit. Extra digits can't
 * be typed. If they are pasted, all of them are shown, so that the user sees the error instead of
 * the old value.
 */
export function formatDigitsWhileTyping({
  formerText,
  newText,
  caret,
  shape,
  inputType,
}: TypedText): {
  text: string;
  caret: number;
} {
  const digits = digitsIn(newText);
  const maxDigits = Math.max(shape.split('#').length - 1, digitsIn(formerText).length);
  const isPasted = inputType === 'insertFromPaste';
  const extraDigits = isPasted ? 0 : Math.max(0, digits.length - maxDigits);
  const text = extraDigits > 0 ? formerText : formatDigits(digits, shape);

  const digitsBeforeCaret = digitsIn(newText.slice(0, caret)).length - extraDigits;
  const endOfDigit = (count: number) => formatDigits(digitsIn(text).slice(0, count), shape).length;
  // Characters of the format can't be deleted, so the cursor moves past them.
  if (inputType === 'deleteContentForward' && text === formerText)
    return { text, caret: endOfDigit(digitsBeforeCaret + 1) - 1 };
  return { text, caret: endOfDigit(digitsBeforeCaret) };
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
  const inputRef = useRef<HTMLInputElement>(null);
  const [hasFocus, setHasFocus] = useState(false);
  const whole = formatDigits(value, shape);
  const shownText = isSecret && !hasFocus ? maskedToLastDigits(whole) : whole;
  // The value isn't set by React, as React would also write it into the HTML.
  useLayoutEffect(() => {
    const input = inputRef.current!;
    if (input.value === shownText) return;
    // The Tab key selects the whole value, so that typing replaces it. The new value has to be
    // selected again.
    const isSelected =
      input.selectionEnd! > 0 &&
      input.selectionStart === 0 &&
      input.selectionEnd === input.value.length;
    input.value = shownText;
    if (isSelected) input.select();
  }, [shownText]);
  return (
    <input
      autoComplete="off"
      inputMode="numeric"
      pattern={`.{${shape.length}}`}
      {...props}
      ref={inputRef}
      onChange={({ currentTarget: input, nativeEvent }) => {
        const { text, caret } = formatDigitsWhileTyping({
          formerText: whole,
          newText: input.value,
          caret: input.selectionStart ?? input.value.length,
          shape,
          inputType: (nativeEvent as InputEvent).inputType,
        });
        input.value = text;
        input.setSelectionRange(caret, caret);
        onChange(text);
      }}
      onFocus={() => setHasFocus(true)}
      onBlur={(event) => {
        setHasFocus(false);
        props.onBlur?.(event);
      }}
    />
  );
}
