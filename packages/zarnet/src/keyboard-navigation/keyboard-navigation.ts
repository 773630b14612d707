import { customElement, property } from 'lit/decorators.js';
import { focus } from '../component-utils/focus';
import { inDocumentOrder, isTextControl, KeyboardBehavior } from '../keyboard-behavior/keyboard-behavior';
import { isRTL } from '../locale-utils/locale-utils';
import { emit } from '../runtime/runtime';
import { GROUP_START_ELEMENT, groupItems } from './groups';

/**
 * Moves the focus between the items of the container that it stands in: to the next and the previous one with the
 * arrow keys, round at the ends, to the next and the previous group with the paging keys, to the ends with Home and End.
 *
 * @fires zrtEventKeyboardNavigate - detail: the item that is to get the focus; prevented, the focus stays
 */
@customElement('zrt-keyboard-navigation')
export class ZrtKeyboardNavigation extends KeyboardBehavior {
  /** Which arrow keys count, when not all four. */
  @property() orientation?: 'horizontal' | 'vertical';

  protected override listen(container: Element | ShadowRoot, signal: AbortSignal): void {
    container.addEventListener('keydown', (event) => this.move(event as KeyboardEvent), { signal });
  }

  private move(event: KeyboardEvent) {
    if (event.defaultPrevented || event.ctrlKey || event.metaKey || event.altKey || isTextControl(event.composedPath()[0])) return;
    const { items } = this;
    const current = this.itemOf(event, items);
    const next = current && this.destination(event.key, items, current);
    if (!next) return;
    event.preventDefault();
    if (next !== current && emit(this, 'zrtEventKeyboardNavigate', next)) focus(next);
  }

  private destination(key: string, items: HTMLElement[], current: HTMLElement): HTMLElement | undefined {
    const at = items.indexOf(current);
    switch (key) {
      case 'ArrowDown':
      case 'ArrowUp':
        return this.orientation === 'horizontal' ? undefined : items.at((at + (key === 'ArrowDown' ? 1 : -1)) % items.length);
      case 'ArrowRight':
      case 'ArrowLeft':
        if (this.orientation === 'vertical') return undefined;
        return items.at((at + ((key === 'ArrowRight') === isRTL(current) ? -1 : 1)) % items.length);
      case 'Home':
        return items[0];
      case 'End':
        return items.at(-1);
      case 'PageDown':
      case 'PageUp':
        return this.inNextGroup(key === 'PageDown' ? 1 : -1, items, current);
      default:
        return undefined;
    }
  }

  /** The first item of the group after or before the current one; where there is none, the last or the first item. */
  private inNextGroup(step: 1 | -1, items: HTMLElement[], current: HTMLElement) {
    const starts = this.find(GROUP_START_ELEMENT);
    const groups = groupItems([...starts, ...items].sort(inDocumentOrder));
    const next = groups[groups.findIndex((group) => group.includes(current)) + step]?.[0];
    return (next as HTMLElement | undefined) ?? items.at(step === 1 ? -1 : 0);
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-keyboard-navigation': ZrtKeyboardNavigation;
  }
  interface HTMLElementEventMap {
    zrtEventKeyboardNavigate: CustomEvent<HTMLElement>;
  }
}
