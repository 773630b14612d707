import type { KeyboardEvent } from 'react';
import { typeInto } from '../fields';
import type { SheetCursor } from './sheet-cursor';

const leads = (key: string) => key === 'Enter' || key === 'Tab';

/**
 * For somebody who types on while the list of a cell opens, and while it searches for what they have typed: "1006", Enter, Tab, "8"
 * charges eight hours to that job, however slow the service is.
 */
export class ListTypeAheadBuffer {
  private keys: string[] = [];
  /** The list has not got the focus yet. */
  isOpening = false;
  /** Enter was pressed in the list: what follows is for the cells. */
  private isDecided = false;

  begin({ key }: { key: string } = { key: '' }): void {
    this.isOpening = true;
    this.isDecided = false;
    this.keys = key.length === 1 ? [key] : [];
  }
  press(event: KeyboardEvent): void {
    const { key, ctrlKey, metaKey, repeat } = event;
    if (key === 'Backspace') this.keys.pop();
    if (ctrlKey || metaKey || repeat || !(key.length === 1 || leads(key))) return;
    event.preventDefault();
    this.keys.push(key);
  }

  /** The list is there: it gets what it is to be searched for, and Enter. */
  arrive(target: Element): void {
    this.isOpening = false;
    const text = this.next();
    const key = this.keys.shift();
    if (!text || !(target instanceof HTMLInputElement)) {
      // The first line of a menu.
      if (!text && key === 'Enter' && target instanceof HTMLElement && target.matches('.qel-flyout-row')) target.click();
      this.forget();
      return;
    }
    typeInto(target, text);
    if (key) target.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
  }
  /** After the list has seen the key. */
  pressInList(event: KeyboardEvent): void {
    if (this.isDecided && event.defaultPrevented) this.press(event);
    else this.isDecided = event.key === 'Enter';
  }

  /** Back in the spreadsheet, from cell to cell. */
  goOn(cursor: SheetCursor, field: HTMLInputElement | null | undefined): void {
    const text = this.next();
    if (text && field) typeInto(field, text);
    const key = this.keys.shift();
    if (key === 'Tab') cursor.advance(1);
    if (key === 'Enter') cursor.goDown(1);
  }
  forget(): void {
    this.keys = [];
  }

  /** What was typed before the next key that leads on. */
  private next(): string {
    const end = this.keys.findIndex(leads);
    return this.keys.splice(0, end < 0 ? this.keys.length : end).join('');
  }
}
