import { phoneDigits } from '@vandrel/core/phone';
import { maskedToLastDigits } from '@vandrel/framework/rights';
import { type ComponentProps, useLayoutEffect, useRef, useState } from 'react';

/** Of any number. Those of telephones may come with the country's 1. */
const digitsIn = phoneDigits;

/** Digits as "(###) ###-####" has them, no further than they go. What is too many for it stands behind. */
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
 * What becomes of a text that somebody has changed, and of the caret in it: that stays behind the same digit. One digit too many can't be
 * typed. Pasted, all of them show, to be corrected: else the former ones would stay without a word.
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
  // A sign that stands in the shape can't be deleted: the caret goes past it.
  return [text, inputType === 'deleteContentForward' && text === former ? upTo(passed + 1) - 1 : upTo(passed)];
}

interface ShapedInputProps extends Omit<ComponentProps<'input'>, 'ref' | 'value' | 'defaultValue' | 'onChange'> {
  value: string;
  /** Each "#" stands for a digit. */
  shape: string;
  /** Whoever passes by reads only its end. */
  isSecret?: boolean;
  onChange(value: string): void;
}

/** Digits that take their shape while they are typed. */
export function DigitsInput({ value, shape, isSecret, onChange, ...props }: ShapedInputProps) {
  const place = useRef<HTMLInputElement>(null);
  const [isInside, setIsInside] = useState(false);
  const whole = formatDigits(value, shape);
  const shown = isSecret && !isInside ? maskedToLastDigits(whole) : whole;
  // Not by React: that would write it into the markup, too.
  useLayoutEffect(() => {
    const input = place.current!;
    if (input.value === shown) return;
    // Whoever comes by the keyboard types over what is there.
    const isSelected = input.selectionEnd! > 0 && input.selectionStart === 0 && input.selectionEnd === input.value.length;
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
        const [text, caret] = formatDigitsWhileTyping(whole, now, selectionStart ?? now.length, shape, inputType);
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
