import { elementStyles } from '@vandrel/zarnet/element-styles';
import { glyph } from '@vandrel/zarnet/glyphs';
import { ElementTexts } from '@vandrel/zarnet/locale-utils';
import { html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { LightDomObserver } from '../light-dom-observer/light-dom-observer';
import { illustratedMessageStyles } from './illustrated-message.styles';

const texts = {
  en: { placeholder: 'Placeholder' },
  es: { placeholder: 'Marcador de posición' },
};

const Placeholder =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64" fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"><rect x="6" y="10" width="52" height="44" rx="6"/><circle cx="21" cy="25" r="5"/><path d="m10 50 13-13 8 8 13-14 14 15"/></svg>';

/**
 * A picture with a sentence, for example for an empty list or a finished task.
 *
 * @slot top - the illustration
 * @slot caption - the sentence
 * @slot description - secondary text
 * @slot - buttons and other content
 * @csspart svg - the default picture
 * @csspart caption - around the sentence
 * @csspart description - around the description
 */
@customElement('quon-illustrated-message')
export class QuonIllustratedMessage extends LitElement {
  static override styles = [elementStyles, illustratedMessageStyles];

  private readonly texts = new ElementTexts(this, texts);
  private readonly content = new LightDomObserver(this);

  protected override render() {
    const hasText = this.content.has('caption', 'description');
    const hasContent = this.content.has('');
    return html`
      <slot name="top">${glyph(Placeholder, { 'aria-label': this.texts.current.placeholder })}</slot>
      <div class="content" ?hidden=${!hasText && !hasContent}>
        <div class="text" ?hidden=${!hasText}>
          <div part="caption"><slot name="caption"></slot></div>
          <div part="description"><slot name="description"></slot></div>
        </div>
        <div class="actions" ?hidden=${!hasContent}><slot></slot></div>
      </div>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-illustrated-message': QuonIllustratedMessage;
  }
}
