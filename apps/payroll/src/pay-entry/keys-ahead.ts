import type { KeyboardEvent } from 'react';
import { goTo, typeInto } from './fields';

/**
 * For somebody who types on while the next payee's page is saved for and drawn: their next figure waits for that payee's field,
 * and does not end up in the one that they have left.
 */
export class KeysAhead {
  private text: string | undefined = undefined;
  private isComplete = false;

  get isWaiting(): boolean {
    return this.text !== undefined;
  }

  /** `turned` resolves with false when the user stays. */
  async wait(list: HTMLElement, field: HTMLInputElement, turned: Promise<boolean>): Promise<void> {
    this.text = '';
    this.isComplete = false;
    list.focus({ preventScroll: true });
    if (await turned) return;
    this.text = undefined;
    if (document.activeElement === list) goTo(field);
  }

  press({ key, ctrlKey, metaKey }: KeyboardEvent): void {
    if (this.text === undefined || this.isComplete) return;
    if (key === 'Enter') this.isComplete = this.text !== '';
    else if (key === 'Backspace') this.text = this.text.slice(0, -1);
    else if (key.length === 1 && !ctrlKey && !metaKey) this.text += key;
  }

  arrive(field: HTMLInputElement | null | undefined): void {
    goTo(field);
    if (field && this.text) typeInto(field, this.text);
    this.text = undefined;
  }
}
