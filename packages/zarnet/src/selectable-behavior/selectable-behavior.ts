import { customElement } from 'lit/decorators.js';
import { BehaviorElement } from '../behavior/behavior';
import { markSelected } from '../selection-manager/recalculate';

/**
 * Marks a card as selected while the check box or radio button in it is checked.
 * `zrt-selection-manager` does the same for many cards.
 */
@customElement('zrt-selectable-behavior')
export class ZrtSelectableBehavior extends BehaviorElement {
  protected override bind(container: HTMLElement, _target: HTMLElement, signal: AbortSignal): void {
    const mark = () => markSelected(container, container.querySelector('input:checked') !== null);
    // Listens on the document, because a radio button gets no event when another one is selected.
    document.addEventListener('change', mark, { signal });
    mark();
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-selectable-behavior': ZrtSelectableBehavior;
  }
}
