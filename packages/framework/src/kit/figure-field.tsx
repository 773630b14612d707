import {
  type ClipboardEvent,
  type ComponentProps,
  type MouseEvent,
  type PointerEvent,
  useLayoutEffect,
  useRef,
} from 'react';
import { typedFigure } from '../money/money';
import { QelField, type QelFieldProps } from './field';

export interface FigureInputProps extends Omit<ComponentProps<'input'>, 'ref'> {
  /** True if the form can't be submitted with this value. */
  isWrong?: boolean;
}

/**
 * The number input without its label, for tables. As in a spreadsheet, the first click selects the
 * number, so that typing replaces it. A second click places the cursor.
 */
export function FigureInput({
  isWrong = false,
  inputMode = 'decimal',
  onChange,
  onBlur,
  ...input
}: FigureInputProps) {
  const field = useRef<HTMLInputElement>(null);
  /** True after the first click or input since the field got the focus. */
  const isInside = useRef(false);
  useLayoutEffect(() => field.current!.setCustomValidity(isWrong ? 'wrong' : ''), [isWrong]);
  const mark = (event: MouseEvent<HTMLInputElement>) => {
    if (isInside.current) return;
    isInside.current = true;
    const { selectionStart, selectionEnd, value } = event.currentTarget;
    const selectedLength = selectionEnd! - selectionStart!;
    const hasSelectedPart = selectedLength > 0 && selectedLength < value.length;
    if (hasSelectedPart) return;
    // If the number was already selected, the browser would place the cursor now.
    event.preventDefault();
    event.currentTarget.select();
  };
  /**
   * Clears the selection before a tap. Otherwise a tap on selected text would leave it selected.
   */
  const unmark = ({ currentTarget: field, pointerType }: PointerEvent<HTMLInputElement>) => {
    if (isInside.current && pointerType === 'touch' && field.type === 'text')
      field.setSelectionRange(0, 0);
  };
  /**
   * Joins several pasted spreadsheet cells with semicolons, which makes the value invalid. The
   * browser would run their digits together into a wrong number. Without any change, the user could
   * take the old number for the pasted one.
   */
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
      ref={field}
      onPointerDown={unmark}
      onMouseUp={mark}
      // A click on the label causes a click event here, but no `mouseup`.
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

export interface QelFigureFieldProps
  extends Omit<QelFieldProps, 'type' | 'rows' | 'options' | 'empty' | 'children'> {
  value: string;
  /**
   * Returns the value of the text, or undefined if the text is invalid. By default, any number is
   * valid.
   */
  read?(text: string): unknown;
  /**
   * The keyboard of a phone. Use "text" if the value can have more than digits and a decimal point.
   */
  inputMode?: 'decimal' | 'text';
}

/**
 * A field for a number in a `QelForm`. Its value is the text that the user has typed. Convert it
 * with `typedFigure` of `money` before you send it.
 *
 *     <QelFigureField {...edit.field('amount')} label="tips.amount" required error="tips.amountWrong" />
 */
export function QelFigureField({
  read = typedFigure,
  inputMode,
  isWrong = false,
  ...field
}: QelFigureFieldProps) {
  const { value } = field;
  return (
    <QelField {...field} isWrong={isWrong || (value.trim() !== '' && read(value) === undefined)}>
      {(control) => <FigureInput {...control} inputMode={inputMode} />}
    </QelField>
  );
}
