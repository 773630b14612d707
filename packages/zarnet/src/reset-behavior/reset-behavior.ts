import { html } from 'lit';
import { customElement } from 'lit/decorators.js';
import { BehaviorElement } from '../behavior/behavior';
import { CrossGlyph, glyph } from '../glyphs/glyphs';
import { ElementTexts } from '../locale-utils/locale-utils';
import { emit } from '../runtime/runtime';

const texts = {
  en: { aria: { clear: 'Clear' } },
  es: { aria: { clear: 'Borrar' } },
};

/**
 * Makes the surrounding button a clear button. The page handles the event and clears the value.
 *
 * @fires zrtEventReset - the button was pressed
 * @csspart svg - the cross. It also has the part `directional`
 */
@customElement('zrt-reset-behavior')
export class ZrtResetBehavior extends BehaviorElement {
  private readonly texts = new ElementTexts(this, texts);

  protected override bind(trigger: HTMLElement, _target: HTMLElement, signal: AbortSignal): void {
    trigger.addEventListener('click', () => emit(this, 'zrtEventReset'), { signal });
  }

  protected override render() {
    return html`${glyph(CrossGlyph, { part: 'directional svg' })}<span class="sr-only">${this.texts.current.aria.clear}</span>`;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-reset-behavior': ZrtResetBehavior;
  }
  interface HTMLElementEventMap {
    zrtEventReset: CustomEvent<undefined>;
  }
}
