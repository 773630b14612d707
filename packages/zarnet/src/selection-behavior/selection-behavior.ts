import { customElement } from 'lit/decorators.js';
import { BehaviorElement } from '../behavior/behavior';
import { reflectToTarget } from '../component-utils/attributes';
import { closestInteractive } from '../component-utils/tree';
import { emit } from '../runtime/runtime';

const REFLECTED_INPUT_ATTRS = ['aria-controls'];

/**
 * Passes clicks anywhere on a card to the check box or radio button in it.
 *
 * @fires zrtEventSelectionChange - detail: whether the input is checked now
 */
@customElement('zrt-selection-behavior')
export class ZrtSelectionBehavior extends BehaviorElement {
  protected override bind(container: HTMLElement, _target: HTMLElement, signal: AbortSignal): void {
    const input = container.querySelector<HTMLInputElement>(
      'input:is([type="checkbox"], [type="radio"])',
    );
    if (!input) return;
    for (const name of REFLECTED_INPUT_ATTRS)
      reflectToTarget(name, input.getAttribute(name), container);
    const report = () => emit(this, 'zrtEventSelectionChange', input.checked);
    const clickInput = (event: Event) => {
      const target = event.target as Element;
      if (!fromInput(target, input) && !fromInteractive(target, container)) input.click();
    };
    input.addEventListener('change', report, { signal });
    container.addEventListener('click', clickInput, { signal });
  }
}

/**
 * Returns whether the click is for the input itself or for a label. The browser already passes a
 * click on the label to the input.
 */
const fromInput = (target: Element, input: HTMLInputElement) =>
  target === input || target.closest('label') !== null;

function fromInteractive(target: Element, container: HTMLElement) {
  const control = closestInteractive(target);
  return control !== null && control !== container;
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-selection-behavior': ZrtSelectionBehavior;
  }
  interface HTMLElementEventMap {
    zrtEventSelectionChange: CustomEvent<boolean>;
  }
}
