import { customElement } from 'lit/decorators.js';
import { isHandledElsewhere, KeyboardBehavior } from '../keyboard-behavior/keyboard-behavior';
import { focusNextFrom } from './search';

/** The pause after which a new search begins, in milliseconds. */
const PAUSE = 700;

/**
 * Lets users find an item by typing. It focuses the next item that contains the typed text, and
 * highlights the match. Typing the same letter again moves to the next match.
 */
@customElement('zrt-keyboard-typeahead')
export class ZrtKeyboardTypeahead extends KeyboardBehavior {
  private searchText = '';
  private timer = 0;

  protected override listen(container: Element | ShadowRoot, signal: AbortSignal): void {
    // Runs before the listeners of the items, because a space in the search text would activate the
    // item.
    container.addEventListener('keydown', (event) => this.onKeydown(event as KeyboardEvent), {
      capture: true,
      signal,
    });
  }

  private onKeydown(event: KeyboardEvent) {
    const { key } = event;
    if (isHandledElsewhere(event)) return;
    // Keys such as "Enter" have a name of several characters.
    if ([...key].length !== 1 || (key === ' ' && !this.searchText)) return;
    const { items } = this;
    const current = this.itemOf(event, items);
    if (!current) return;
    event.preventDefault();
    this.searchText += key;
    clearTimeout(this.timer);
    this.timer = window.setTimeout(() => {
      this.searchText = '';
    }, PAUSE);
    const index = items.indexOf(current);
    const isSameLetter = [...this.searchText].every((letter) => letter === key);
    if (isSameLetter) focusNextFrom(items, index + 1, key, true);
    else focusNextFrom(items, index, this.searchText, true);
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-keyboard-typeahead': ZrtKeyboardTypeahead;
  }
}
