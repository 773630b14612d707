import { customElement } from 'lit/decorators.js';
import { isTextControl } from '../component-utils/tree';
import { KeyboardBehavior } from '../keyboard-behavior/keyboard-behavior';
import { focusNextFrom } from './search';

/** A pause of this length ends the typed word, in milliseconds. */
const PAUSE = 700;

/**
 * Moves the focus to the next item of the container that it stands in whose text contains what is typed, and shows
 * where. One letter typed again and again goes on to the next item that has it.
 */
@customElement('zrt-keyboard-typeahead')
export class ZrtKeyboardTypeahead extends KeyboardBehavior {
  private typed = '';
  private timer = 0;

  protected override listen(container: Element | ShadowRoot, signal: AbortSignal): void {
    // Before the items, which a space between two words would press.
    container.addEventListener('keydown', (event) => this.type(event as KeyboardEvent), { capture: true, signal });
  }

  private type(event: KeyboardEvent) {
    const { key } = event;
    if (event.defaultPrevented || event.ctrlKey || event.metaKey || event.altKey || isTextControl(event.composedPath()[0])) return;
    if ([...key].length !== 1 || (key === ' ' && !this.typed)) return;
    const { items } = this;
    const current = this.itemOf(event, items);
    if (!current) return;
    event.preventDefault();
    this.typed += key;
    clearTimeout(this.timer);
    this.timer = window.setTimeout(() => {
      this.typed = '';
    }, PAUSE);
    const repeated = [...this.typed].every((letter) => letter === key);
    focusNextFrom(items, items.indexOf(current) + (repeated ? 1 : 0), repeated ? key : this.typed, true);
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-keyboard-typeahead': ZrtKeyboardTypeahead;
  }
}
