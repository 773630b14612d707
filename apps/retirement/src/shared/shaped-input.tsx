import { type ComponentProps, useLayoutEffect, useRef, useState } from 'react';

const digitsIn = (text: string) => text.replace(/\D/g, '');

/** Digits as "(###) ###-####" has them, no further than they go. */
export function shaped(text: string, shape: string): string {
  const digits = digitsIn(text);
  let written = '';
  let count = 0;
  for (const sign of shape) {
    if (count === digits.length) break;
    written += sign === '#' ? digits[count++] : sign;
  }
  return written;
}

/** What becomes of a text that somebody has changed, and of the caret in it: that stays behind the same digit. */
export function reshaped(former: string, now: string, caret: number, shape: string, isForward = false): [text: string, caret: number] {
  const digits = digitsIn(now);
  const excess = Math.max(0, digits.length - shape.split('#').length + 1);
  const text = excess ? former : shaped(digits, shape);
  const passed = digitsIn(now.slice(0, caret)).length - excess;
  const upTo = (count: number) => shaped(digitsIn(text).slice(0, count), shape).length;
  // A sign that stands in the shape can't be deleted: the caret goes past it.
  return [text, isForward && text === former ? upTo(passed + 1) - 1 : upTo(passed)];
}

/** All but the last four digits. */
export const masked = (text: string): string => text.replace(/\d(?=(\D*\d){4})/g, '*');

interface ShapedInputProps extends Omit<ComponentProps<'input'>, 'ref' | 'value' | 'defaultValue' | 'onChange'> {
  value: string;
  /** Each "#" stands for a digit. */
  shape: string;
  /** Whoever passes by reads only its end. Left unfinished, it goes where there has to be one: where not, nobody would be told. */
  isSecret?: boolean;
  onChange(value: string): void;
}

/** Digits that take their shape while they are typed. */
export function ShapedInput({ value, shape, isSecret, onChange, ...props }: ShapedInputProps) {
  const place = useRef<HTMLInputElement>(null);
  const [isInside, setIsInside] = useState(false);
  const whole = shaped(value, shape);
  const shown = isSecret && !isInside ? masked(whole) : whole;
  // Not by React: that would write it into the markup, too.
  useLayoutEffect(() => {
    if (place.current!.value !== shown) place.current!.value = shown;
  }, [shown]);
  return (
    <input
      autoComplete="off"
      inputMode="numeric"
      pattern={`.{${shape.length}}`}
      {...props}
      ref={place}
      onChange={({ currentTarget: input, nativeEvent }) => {
        const { selectionStart, value: typed } = input;
        // Telephones may come with the country's 1.
        const now = props.type === 'tel' ? typed.replace(/^\D*1(?=(\D*\d){10})/, '') : typed;
        const isForward = (nativeEvent as InputEvent).inputType === 'deleteContentForward';
        const [text, caret] = reshaped(whole, now, selectionStart ?? now.length, shape, isForward);
        input.value = text;
        input.setSelectionRange(caret, caret);
        onChange(text);
      }}
      onFocus={() => setIsInside(true)}
      onBlur={() => {
        setIsInside(false);
        if (isSecret && props.required && whole.length < shape.length) onChange('');
      }}
    />
  );
}
