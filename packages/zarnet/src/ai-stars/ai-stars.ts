/*
 * Draws two four-pointed stars with CSS alone, without an image, property or state. The render
 * method supplies two empty `i` elements. The styles cut each into a star and put the larger one
 * at the bottom start and the smaller one at the top end.
 */
import { css, html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';

/** The icon for content that artificial intelligence has created. */
@customElement('zrt-ai-stars')
export class ZrtAiStars extends LitElement {
  /**
   * The polygon uses percentages, so one shape serves both the 14px and the 7px star.
   */
  static override styles = [
    elementStyles,
    css`
      :host {
        display: inline-grid;
        flex: none;
        place-items: center;
        width: 20px;
        height: 20px;
        vertical-align: middle;
      }

      div {
        position: relative;
        width: 18px;
        height: 17px;
      }

      i {
        position: absolute;
        aspect-ratio: 1;
        background: var(--zrt-background, var(--zrt-color-fill, #303030));
        clip-path: polygon(100% 50%, 65.56% 65.56%, 50% 100%, 34.44% 65.56%, 0% 50%, 34.44% 34.44%, 50% 0%, 65.56% 34.44%);
      }

      i:first-child {
        inset-block-end: 0;
        inset-inline-start: 0;
        width: 14px;
      }

      i:last-child {
        inset-block-start: 0;
        inset-inline-end: 0;
        width: 7px;
      }
    `,
  ];

  /**
   * The order counts: `:first-child` is the large star.
   */
  protected override render() {
    return html`<div><i></i><i></i></div>`;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-ai-stars': ZrtAiStars;
  }
}
