import { customElement } from 'lit/decorators.js';
import { BehaviorElement } from '../behavior/behavior';
import { markSelected } from '../selection-manager/recalculate';

/** Marks a card as selected while the check box or radio button in it is ticked, as `zrt-selection-manager` does for many. */
@customElement('zrt-selectable-behavior')
export class ZrtSelectableBehavior extends BehaviorElement {
  protected override bind(container: HTMLElement, _target: HTMLElement, signal: AbortSignal): void {
    const mark = () => markSelected(container, container.querySelector('input:checked') !== null);
    // A radio button is not told when another one takes its place.
    document.addEventListener('change', mark, { signal });
    mark();
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-selectable-behavior': ZrtSelectableBehavior;
  }
}
