import { type ClipboardEvent, type ComponentProps, type MouseEvent, type PointerEvent, useLayoutEffect, useRef } from 'react';
import { typedFigure } from '../money/money';
import { QelField, type QelFieldProps } from './field';

export interface FigureInputProps extends Omit<ComponentProps<'input'>, 'ref'> {
  /** Its form can't be sent with what it holds now. */
  isWrong?: boolean;
}

/** The control alone, for tables. As in a spreadsheet, a first click marks the figure, so that typing replaces it; a second one places the caret. */
export function FigureInput({ isWrong = false, inputMode = 'decimal', onChange, onBlur, ...input }: FigureInputProps) {
  const place = useRef<HTMLInputElement>(null);
  /** Somebody has clicked or typed since they have come to it. */
  const isInside = useRef(false);
  useLayoutEffect(() => place.current!.setCustomValidity(isWrong ? 'wrong' : ''), [isWrong]);
  const mark = (event: MouseEvent<HTMLInputElement>) => {
    const { selectionStart: start, selectionEnd: end, value } = event.currentTarget;
    const hasMarkedPart = start !== end && end! - start! < value.length;
    if (isInside.current) return;
    isInside.current = true;
    if (hasMarkedPart) return;
    // Where the figure was marked already, the browser would place the caret now.
    event.preventDefault();
    event.currentTarget.select();
  };
  /** A tap into what is marked would leave it marked. */
  const unmark = ({ currentTarget: field, pointerType }: PointerEvent<HTMLInputElement>) => {
    if (isInside.current && pointerType === 'touch' && field.type === 'text') field.setSelectionRange(0, 0);
  };
  /** Several cells of a spreadsheet, which would run together into another figure. Left out, they would leave the former one. */
  const paste = (event: ClipboardEvent<HTMLInputElement>) => {
    const cells = event.clipboardData
      .getData('text')
      .trim()
      .split(/[\t\r\n]+/);
    if (cells.length === 1) return;
    event.preventDefault();
    const { currentTarget: field } = event;
    if (field.type !== 'text' || field.readOnly) return;
    field.setRangeText(cells.join('; '), field.selectionStart!, field.selectionEnd!, 'end');
    field.dispatchEvent(new InputEvent('input', { bubbles: true, inputType: 'insertFromPaste' }));
  };
  return (
    <input
      type="text"
      autoComplete="off"
      {...input}
      inputMode={inputMode}
      ref={place}
      onPointerDown={unmark}
      onMouseUp={mark}
      // For a press on its label.
      onClick={mark}
      onPaste={paste}
      onChange={(event) => {
        isInside.current = true;
        onChange?.(event);
      }}
      onBlur={(event) => {
        isInside.current = false;
        onBlur?.(event);
      }}
    />
  );
}

export interface QelFigureFieldProps extends Omit<QelFieldProps, 'type' | 'rows' | 'options' | 'empty' | 'children'> {
  value: string;
  /** Reads what is typed: nothing for what can't be taken. Without it, any figure can. */
  read?(text: string): unknown;
  /** Of a phone: "text" where a figure has more signs than digits and a point. */
  inputMode?: 'decimal' | 'text';
}

/**
 * A figure in a `QelForm`. Whoever sends it reads it with `typedFigure` of `money`.
 *
 *     <QelFigureField {...edit.field('amount')} label="tips.amount" required error="tips.amountWrong" />
 */
export function QelFigureField({ read = typedFigure, inputMode, isWrong = false, ...field }: QelFigureFieldProps) {
  const { value } = field;
  return (
    <QelField {...field} isWrong={isWrong || (value.trim() !== '' && read(value) === undefined)}>
      {(control) => <FigureInput {...control} inputMode={inputMode} />}
    </QelField>
  );
}
