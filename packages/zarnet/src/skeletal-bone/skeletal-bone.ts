import { css, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';

/**
 * A grey shape that is shown while content is loading. Use several to show the layout.
 *
 * @attr data-variant - light, medium (default) or custom, which takes its size from the page's own class
 * @attr data-size - xs, s, m (default) or l
 * @attr data-shape - circle or rectangle (default)
 */
@customElement('zrt-skeletal-bone')
export class ZrtSkeletalBone extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        --tone: #d5dce2;

        display: block;
        height: var(--size);
        border-radius: 6px;
        background: var(--tone);
        animation: breathe 1.6s ease-in-out infinite;
      }

      :host([data-variant='light']) {
        --tone: #e7ebef;
      }

      :host(:not([data-variant='custom'])) {
        --size: 24px;

        width: 100%;
      }

      :host([data-size='xs']:not([data-variant='custom'])) {
        --size: 12px;

        max-width: 96px;
      }

      :host([data-size='s']:not([data-variant='custom'])) {
        --size: 16px;

        max-width: 240px;
      }

      :host([data-size='l']:not([data-variant='custom'])) {
        --size: 48px;
      }

      :host([data-shape='circle']) {
        border-radius: 50%;
      }

      :host([data-shape='circle']:not([data-variant='custom'])) {
        width: var(--size);
      }

      @keyframes breathe {
        50% {
          opacity: 0.55;
        }
      }

      @media (prefers-reduced-motion: reduce) {
        :host {
          animation: none;
        }
      }
    `,
  ];
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-skeletal-bone': ZrtSkeletalBone;
  }
}
