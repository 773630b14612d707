import { BehaviorElement } from '@vandrel/zarnet/behavior';
import { CrossGlyph, glyph } from '@vandrel/zarnet/glyphs';
import { ElementTexts } from '@vandrel/zarnet/locale-utils';
import { emit } from '@vandrel/zarnet/runtime';
import { html } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { labelStyles } from '../shared-styles/shared-styles';

const texts = {
  en: { close: 'Close' },
  es: { close: 'Cerrar' },
};

/**
 * Makes the button it stands in close the drawer or dialog around it. Whoever closes something
 * nearer stops the event there.
 *
 * @fires quonEventClose - the button was pressed; detail: context
 * @slot - the label of the button; a cross named "Close" where there is none
 * @csspart svg - the cross
 */
@customElement('quon-close-behavior')
export class QuonCloseBehavior extends BehaviorElement {
  static override styles = [BehaviorElement.styles, labelStyles];

  /** The state that is passed to the view when it closes, as JSON. */
  @property() context?: string;

  private readonly texts = new ElementTexts(this, texts);

  protected override bind(trigger: HTMLElement, _target: HTMLElement, signal: AbortSignal): void {
    trigger.addEventListener(
      'click',
      () => emit(this, 'quonEventClose', { context: this.context }),
      { signal },
    );
  }

  protected override render() {
    return html`<slot>${glyph(CrossGlyph)}<span class="sr-only">${this.texts.current.close}</span></slot>`;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-close-behavior': QuonCloseBehavior;
  }
  interface HTMLElementEventMap {
    quonEventClose: CustomEvent<{ context?: string }>;
  }
}
