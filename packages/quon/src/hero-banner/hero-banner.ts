import { elementStyles } from '@vandrel/zarnet/element-styles';
import { css, html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { LightDomObserver } from '../light-dom-observer/light-dom-observer';
import { cardStyles } from '../shared-styles/shared-styles';

/**
 * A banner with an illustration, a heading, a text and buttons.
 *
 * @attr data-has-default - whether there is content besides caption and description; the banner sets it
 * @slot start - the illustration
 * @slot caption - the heading
 * @slot description - the text
 * @slot - buttons and other content
 * @slot end - content at the end of the banner
 */
@customElement('quon-hero-banner')
export class QuonHeroBanner extends LitElement {
  static override styles = [
    elementStyles,
    cardStyles,
    css`
      :host {
        display: flex;
        align-items: center;
        gap: var(--zrt-space-16) var(--zrt-space-20);
        padding: var(--zrt-space-16) var(--zrt-space-20);
        overflow-wrap: anywhere;
      }

      ::slotted(:is([slot='start'], [slot='end'])) {
        flex: none;
        max-width: 100%;
      }

      .content {
        display: flex;
        flex: 1;
        flex-wrap: wrap;
        align-items: center;
        gap: var(--zrt-space-12) var(--zrt-space-20);
        min-width: 0;
      }

      .header {
        flex: 1 1 240px;
        min-width: 0;
      }

      .header ::slotted(*) {
        display: block;
      }

      [hidden] {
        display: none;
      }
    `,
  ];

  private readonly content = new LightDomObserver(this);

  protected override willUpdate(): void {
    this.setAttribute('data-has-default', String(this.content.hasNonEmpty('')));
  }

  protected override render() {
    const hasHeader = this.content.hasNonEmpty('caption', 'description');
    const hasContent = hasHeader || this.content.hasNonEmpty('');
    return html`
      <slot name="start"></slot>
      <div class="content" ?hidden=${!hasContent}>
        <div class="header" ?hidden=${!hasHeader}>
          <slot name="caption"></slot>
          <slot name="description"></slot>
        </div>
        <slot></slot>
      </div>
      <slot name="end"></slot>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-hero-banner': QuonHeroBanner;
  }
}
