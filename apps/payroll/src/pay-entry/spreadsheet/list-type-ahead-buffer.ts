import type { KeyboardEvent } from 'react';
import { typeInto } from '../fields';
import type { SheetCursor } from './sheet-cursor';

const isEndKey = (key: string) => key === 'Enter' || key === 'Tab';

/**
 * Stores keys that the user types while the list of a cell opens or searches. So "1006", Enter,
 * Tab, "8" assigns eight hours to that job, however slow the service is.
 */
export class ListTypeAheadBuffer {
  private keys: string[] = [];
  /** True until the list has the focus. */
  isOpening = false;
  /** True after Enter was pressed in the list. All further keys are for the cells. */
  private isDecided = false;

  begin({ key }: { key: string } = { key: '' }): void {
    this.isOpening = true;
    this.isDecided = false;
    this.keys = key.length === 1 ? [key] : [];
  }
  press(event: KeyboardEvent): void {
    const { key, ctrlKey, metaKey, repeat } = event;
    if (key === 'Backspace') this.keys.pop();
    const isTyped = key.length === 1 || isEndKey(key);
    if (!isTyped || ctrlKey || metaKey || repeat) return;
    event.preventDefault();
    this.keys.push(key);
  }

  /** Called when the list has opened. Enters the stored search text, and presses Enter. */
  arrive(target: Element): void {
    this.isOpening = false;
    const text = this.takeText();
    const endKey = this.keys.shift();
    if (text && target instanceof HTMLInputElement) {
      typeInto(target, text);
      if (endKey)
        target.dispatchEvent(
          new KeyboardEvent('keydown', { key: endKey, bubbles: true, cancelable: true }),
        );
      return;
    }
    const isMenuItem = target instanceof HTMLElement && target.matches('.qel-flyout-row');
    if (isMenuItem && !text && endKey === 'Enter') target.click();
    this.forget();
  }
  /** Called after the list has handled the key. */
  pressInList(event: KeyboardEvent): void {
    if (this.isDecided && event.defaultPrevented) this.press(event);
    else this.isDecided = event.key === 'Enter';
  }

  /** Enters the remaining keys into the spreadsheet, from cell to cell. */
  goOn(cursor: SheetCursor, field: HTMLInputElement | null | undefined): void {
    const text = this.takeText();
    if (text && field) typeInto(field, text);
    const endKey = this.keys.shift();
    if (endKey === 'Tab') cursor.advance(1);
    if (endKey === 'Enter') cursor.goDown(1);
  }
  forget(): void {
    this.keys = [];
  }

  /** Removes and returns the text that was typed before the next Enter or Tab. */
  private takeText(): string {
    const end = this.keys.findIndex(isEndKey);
    const count = end < 0 ? this.keys.length : end;
    return this.keys.splice(0, count).join('');
  }
}
