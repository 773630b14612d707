import { customElement, property } from 'lit/decorators.js';
import { focus } from '../component-utils/focus';
import {
  isAvailable,
  isHandledElsewhere,
  itemsFrom,
  KeyboardBehavior,
} from '../keyboard-behavior/keyboard-behavior';
import { isRTL } from '../locale-utils/locale-utils';
import { emit } from '../runtime/runtime';
import { GROUP_START_ELEMENT, groupItems } from './groups';

/**
 * Moves the focus between the items of its container. The arrow keys move to the next and the
 * previous item, and from the last to the first. Page Up and Page Down move to the next group, Home
 * and End to the first and the last item.
 *
 * @fires zrtEventKeyboardNavigate - detail: the item that gets the focus. If prevented, the focus doesn't move
 */
@customElement('zrt-keyboard-navigation')
export class ZrtKeyboardNavigation extends KeyboardBehavior {
  /** Limits the arrow keys to one direction. By default, all four are used. */
  @property() orientation?: 'horizontal' | 'vertical';

  protected override listen(container: Element | ShadowRoot, signal: AbortSignal): void {
    container.addEventListener('keydown', (event) => this.move(event as KeyboardEvent), { signal });
  }

  private move(event: KeyboardEvent) {
    if (isHandledElsewhere(event)) return;
    const { items } = this;
    const current = this.itemOf(event, items);
    const next = current && this.destination(event.key, items, current);
    if (!next) return;
    event.preventDefault();
    if (next !== current && emit(this, 'zrtEventKeyboardNavigate', next)) focus(next);
  }

  private destination(
    key: string,
    items: HTMLElement[],
    current: HTMLElement,
  ): HTMLElement | undefined {
    const index = items.indexOf(current);
    const [forward, back] = isRTL(current)
      ? ['ArrowLeft', 'ArrowRight']
      : ['ArrowRight', 'ArrowLeft'];
    const nextKeys = this.arrowKeys({ vertical: 'ArrowDown', horizontal: forward });
    const previousKeys = this.arrowKeys({ vertical: 'ArrowUp', horizontal: back });
    if (nextKeys.includes(key)) return itemsFrom(items, index + 1).find(isAvailable);
    if (previousKeys.includes(key)) return itemsFrom(items, index).findLast(isAvailable);
    switch (key) {
      case 'PageDown':
        return this.firstOfGroup(current, 1) ?? items.findLast(isAvailable);
      case 'PageUp':
        return this.firstOfGroup(current, -1) ?? items.find(isAvailable);
      case 'Home':
        return items.find(isAvailable);
      case 'End':
        return items.findLast(isAvailable);
      default:
        return undefined;
    }
  }

  private arrowKeys(keys: Record<'horizontal' | 'vertical', string>): string[] {
    return this.orientation ? [keys[this.orientation]] : Object.values(keys);
  }

  /** Returns the first item of the next (1) or previous (-1) group. */
  private firstOfGroup(current: HTMLElement, offset: 1 | -1) {
    const elements = this.find(`${GROUP_START_ELEMENT},${this.selector}`).filter(
      (element) =>
        element === current || element.matches(GROUP_START_ELEMENT) || isAvailable(element),
    );
    const groups = groupItems(elements);
    const currentIndex = groups.findIndex((group) => group.includes(current));
    const [first] = groups[currentIndex + offset] ?? [];
    return first as HTMLElement | undefined;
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
