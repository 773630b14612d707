import { customElement } from 'lit/decorators.js';
import { isCheckedOrSelected } from '../component-utils/initial-focus';
import { isAvailable, KeyboardBehavior } from '../keyboard-behavior/keyboard-behavior';
import { emit } from '../runtime/runtime';

/**
 * Makes the Tab key stop only once in its container: at the focused item, or else at the selected
 * or the first one.
 *
 * @fires zrtEventKeyboardRovingTabindexChange - detail: the item that is now the tab stop
 */
@customElement('zrt-keyboard-roving-tabindex')
export class ZrtKeyboardRovingTabindex extends KeyboardBehavior {
  private tabStop?: HTMLElement;

  protected override listen(container: Element | ShadowRoot, signal: AbortSignal): void {
    const updateTabStop = () => this.choose();
    container.addEventListener('focusin', (event) => this.choose(event), { signal });
    const onFocusout = (event: Event) => {
      const nextFocused = (event as FocusEvent).relatedTarget as Node | null;
      // If the focus moves to another item, that item becomes the tab stop by its own event.
      if (!this.items.some((item) => item.contains(nextFocused))) updateTabStop();
    };
    container.addEventListener('focusout', onFocusout, { signal });
    container.addEventListener('slotchange', updateTabStop, { signal });
    const observer = new MutationObserver(updateTabStop);
    const settings = {
      subtree: true,
      childList: true,
      attributeFilter: [
        'hidden',
        'disabled',
        'aria-disabled',
        'aria-selected',
        'aria-checked',
        'slot',
      ],
    };
    observer.observe(container, settings);
    if (container instanceof ShadowRoot) observer.observe(container.host, settings);
    signal.addEventListener('abort', () => observer.disconnect());
    updateTabStop();
  }

  protected override updated(): void {
    this.choose();
  }

  /**
   * Chooses the tab stop: the item that just got the focus, or else the selected or the first
   * available one.
   */
  private choose(focusin?: Event) {
    const { items } = this;
    const focused = focusin
      ? this.itemOf(focusin, items)
      : items.find((item) => item.matches(':focus-within'));
    const stop =
      focused ??
      items.find((item) => isCheckedOrSelected(item) && isAvailable(item)) ??
      items.find(isAvailable);
    for (const item of items) {
      const value = item === stop ? '0' : '-1';
      if (item.getAttribute('tabindex') !== value) item.setAttribute('tabindex', value);
    }
    if (stop === this.tabStop) return;
    this.tabStop = stop;
    if (stop) emit(this, 'zrtEventKeyboardRovingTabindexChange', stop);
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-keyboard-roving-tabindex': ZrtKeyboardRovingTabindex;
  }
  interface HTMLElementEventMap {
    zrtEventKeyboardRovingTabindexChange: CustomEvent<HTMLElement>;
  }
}
