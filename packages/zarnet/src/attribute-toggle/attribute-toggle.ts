import { customElement, property } from 'lit/decorators.js';
import { BehaviorElement } from '../behavior/behavior';

/**
 * Sets and removes an attribute of what its control governs: with each press, or, where the control is one that is on or
 * off itself, in step with that.
 */
@customElement('zrt-attribute-toggle')
export class ZrtAttributeToggle extends BehaviorElement {
  /** Name of the attribute. */
  @property() attribute = 'hidden';

  protected override bind(trigger: HTMLElement & { checked?: boolean }, target: HTMLElement, signal: AbortSignal): void {
    const follow = () => target.toggleAttribute(this.attribute, trigger.checked);
    if (trigger.checked !== undefined) follow();
    trigger.addEventListener('click', follow, { signal });
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-attribute-toggle': ZrtAttributeToggle;
  }
}
