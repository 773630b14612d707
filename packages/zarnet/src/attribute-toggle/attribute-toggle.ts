import { customElement, property } from 'lit/decorators.js';
import { BehaviorElement } from '../behavior/behavior';

/**
 * Adds or removes an attribute of the controlled element. It changes with each click. If the
 * control is a check box or switch, the attribute follows its state.
 */
@customElement('zrt-attribute-toggle')
export class ZrtAttributeToggle extends BehaviorElement {
  @property() attribute = 'hidden';

  protected override bind(
    trigger: HTMLElement & { checked?: boolean },
    target: HTMLElement,
    signal: AbortSignal,
  ): void {
    const update = () => target.toggleAttribute(this.attribute, trigger.checked);
    if (trigger.checked !== undefined) update();
    trigger.addEventListener('click', update, { signal });
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-attribute-toggle': ZrtAttributeToggle;
  }
}
