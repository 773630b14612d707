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
 * Makes the surrounding button close its drawer or dialog. A dialog stops the event, so that the
 * drawer around it stays open.
 *
 * @fires quonEventClose - the button was pressed; detail: context
 * @slot - the label of the button; by default, a cross with the label "Close"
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
