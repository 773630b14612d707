import { BehaviorElement } from '@vandrel/zarnet/behavior';
import { Texts } from '@vandrel/zarnet/locale-utils';
import { emit } from '@vandrel/zarnet/runtime';
import { html } from 'lit';
import { customElement } from 'lit/decorators.js';

const texts = {
  en: { retry: 'Retry' },
  es: { retry: 'Rever' },
};

/**
 * Makes the button it stands in a retry control. Whoever failed hears of it and tries again.
 *
 * @fires quonEventRetry - the button was pressed
 * @slot - the label; "Retry" where there is none
 */
@customElement('quon-retry-behavior')
export class QuonRetryBehavior extends BehaviorElement {
  private readonly texts = new Texts(this, texts);

  protected override bind(trigger: HTMLElement, _target: HTMLElement, signal: AbortSignal): void {
    trigger.addEventListener('click', () => emit(this, 'quonEventRetry'), { signal });
  }

  protected override render() {
    return html`<slot>${this.texts.current.retry}</slot>`;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-retry-behavior': QuonRetryBehavior;
  }
  interface HTMLElementEventMap {
    quonEventRetry: CustomEvent<undefined>;
  }
}
