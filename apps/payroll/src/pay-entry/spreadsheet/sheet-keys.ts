import type { KeyboardEvent } from 'react';
import { isField } from '../fields';
import type { PayrollPowerGridViewComponent } from './payroll-power-grid-view-component';

/** How many rows Page Up and Page Down move. */
const PAGE = 15;

/**
 * True if an arrow key should move the caret inside a typed figure. At the end of the text, it
 * moves to the next cell.
 */
function staysInText({ target }: KeyboardEvent, step: 1 | -1): boolean {
  if (!isField(target)) return false;
  const isAtEnd = target.selectionEnd === target.value.length;
  const isAtStart = target.selectionStart === 0;
  return step > 0 ? !isAtEnd : !isAtStart;
}

/** Moves the focus from the first row to the column heading. */
function toHead({ currentTarget: sheet }: KeyboardEvent, column: string): boolean {
  const head = sheet.querySelector<HTMLElement>(
    `[role=columnheader][data-column="${CSS.escape(column)}"] button`,
  );
  head?.focus();
  return head !== null;
}
/** True in a date field, where arrow keys change the date. */
const isInDate = ({ target, key }: KeyboardEvent) =>
  target instanceof HTMLInputElement && target.type === 'date' && key.startsWith('Arrow');

/**
 * Handles the keys that are usual in spreadsheets. Returns false if the browser should handle the
 * key.
 */
export function handleSheetKey(
  event: KeyboardEvent,
  layout: PayrollPowerGridViewComponent,
): boolean {
  const { cursor } = layout;
  const { key, shiftKey, ctrlKey, metaKey, altKey } = event;
  const isFar = ctrlKey || metaKey;
  const step = shiftKey ? -1 : 1;
  if (altKey) return key === 'ArrowDown' && layout.openChoices();
  if (key === 'F10' && shiftKey) return layout.openMenu();
  if (isInDate(event)) return false;
  if (isField(event.target) && (shiftKey || isFar) && key.startsWith('Arrow')) return false;
  switch (key) {
    case 'ArrowDown':
      return cursor.step(1) || layout.moveToOtherPage(1);
    case 'ArrowUp':
      return cursor.step(-1) || layout.moveToOtherPage(-1) || toHead(event, cursor.column);
    case 'ArrowRight':
      return !staysInText(event, 1) && cursor.step(0, 1);
    case 'ArrowLeft':
      return !staysInText(event, -1) && cursor.step(0, -1);
    case 'PageDown':
      return cursor.jump(PAGE);
    case 'PageUp':
      return cursor.jump(-PAGE);
    case 'Home':
      return (isFar || !staysInText(event, -1)) && cursor.toStart(isFar);
    case 'End':
      return (isFar || !staysInText(event, 1)) && cursor.toEnd(isFar);
    case 'Tab':
      return !cursor.isReleased && cursor.advance(step);
    case 'Enter': {
      const isInInput = event.target instanceof HTMLInputElement;
      if (!isInInput && layout.openChoices()) return true;
      // The buttons in the fixed columns handle Enter themselves.
      if (!isInInput && !layout.columnOf(cursor.column)) return cursor.isChoosing;
      return cursor.goDown(step) || layout.moveToOtherPage(step);
    }
    case 'F2':
      // After this, the arrow keys move inside the figure.
      if (isField(event.target))
        event.target.setSelectionRange(event.target.value.length, event.target.value.length);
      return isField(event.target) || layout.openChoices();
    case 'ContextMenu':
      return layout.openMenu();
    case 'Escape':
      if (!layout.restore()) cursor.release();
      return true;
    default:
      // Typing in a cell with choices opens the list, and searches for the text.
      return key.length === 1 && !isFar && !isField(event.target) && layout.openChoices();
  }
}
