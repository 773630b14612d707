import { html, LitElement } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { setDefaultAttribute } from '../component-utils/attributes';
import { elementStyles } from '../element-styles/element-styles';
import { ElementTexts } from '../locale-utils/locale-utils';
import { stepStyles } from './step.styles';

const texts = {
  en: { active: 'active', complete: 'complete', incomplete: 'incomplete' },
  es: { active: 'activo', complete: 'completo', incomplete: 'incompleto' },
};

/**
 * A step in a `zrt-stepper`.
 *
 * @slot caption - the title
 * @slot description - secondary text
 * @csspart caption - around the title
 * @csspart description - around the description
 */
@customElement('zrt-step')
export class ZrtStep extends LitElement {
  static override styles = [elementStyles, stepStyles];

  @property({ reflect: true }) status?: 'incomplete' | 'active' | 'complete' = 'incomplete';

  private readonly texts = new ElementTexts(this, texts);

  override connectedCallback(): void {
    super.connectedCallback();
    setDefaultAttribute(this, 'role', 'listitem');
  }

  protected override willUpdate(): void {
    if (this.status === 'active') this.setAttribute('aria-current', 'step');
    else this.removeAttribute('aria-current');
  }

  protected override render() {
    return html`
      <span class="sr-only">${this.texts.current[this.status ?? 'incomplete']}</span>
      <span part="caption"><slot name="caption"></slot></span>
      <span part="description"><slot name="description"></slot></span>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-step': ZrtStep;
  }
}
