import { customElement, property } from 'lit/decorators.js';
import { focus } from '../component-utils/focus';
import { isTextControl } from '../component-utils/tree';
import { isAvailable, itemsFrom, KeyboardBehavior } from '../keyboard-behavior/keyboard-behavior';
import { isRTL } from '../locale-utils/locale-utils';
import { emit } from '../runtime/runtime';
import { GROUP_START_ELEMENT, groupItems } from './groups';

/**
 * Moves the focus between the items of the container that it stands in: to the next and the
 * previous one with the arrow keys, round at the ends, to the next and the previous group with the
 * paging keys, to the ends with Home and End.
 *
 * @fires zrtEventKeyboardNavigate - detail: the item that is to get the focus; prevented, the focus stays
 */
@customElement('zrt-keyboard-navigation')
export class ZrtKeyboardNavigation extends KeyboardBehavior {
  /** Limits the arrow keys to one direction. By default, all four are used. */
  @property() orientation?: 'horizontal' | 'vertical';

  protected override listen(container: Element | ShadowRoot, signal: AbortSignal): void {
    container.addEventListener('keydown', (event) => this.move(event as KeyboardEvent), { signal });
  }

  private move(event: KeyboardEvent) {
    if (
      event.defaultPrevented ||
      event.ctrlKey ||
      event.metaKey ||
      event.altKey ||
      isTextControl(event.composedPath()[0])
    )
      return;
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
    const at = items.indexOf(current);
    const [forward, back] = isRTL(current)
      ? ['ArrowLeft', 'ArrowRight']
      : ['ArrowRight', 'ArrowLeft'];
    switch (key) {
      case this.orientation !== 'horizontal' && 'ArrowDown':
      case this.orientation !== 'vertical' && forward:
        return itemsFrom(items, at + 1).find(isAvailable);
      case this.orientation !== 'horizontal' && 'ArrowUp':
      case this.orientation !== 'vertical' && back:
        return itemsFrom(items, at).findLast(isAvailable);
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

  /** Returns the first item of the next (1) or previous (-1) group. */
  private firstOfGroup(current: HTMLElement, offset: 1 | -1) {
    const elements = this.find(`${GROUP_START_ELEMENT},${this.selector}`);
    const groups = groupItems(
      elements.filter(
        (element) =>
          element === current || element.matches(GROUP_START_ELEMENT) || isAvailable(element),
      ),
    );
    return groups[groups.findIndex((group) => group.includes(current)) + offset]?.[0] as
      | HTMLElement
      | undefined;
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
