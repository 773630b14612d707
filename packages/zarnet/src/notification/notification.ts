import { css, html, LitElement, nothing } from 'lit';
import { customElement, state } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';
import { variantStyles } from '../status/variant.styles';

/** The time that screen readers need to notice a new live region, in milliseconds. */
const timeToBeKnown = 500;

/**
 * The frame of a message in the page. With the role "status", screen readers read it when it
 * appears.
 *
 * @attr data-variant - affirmative (success), warning, danger (issue, error) or informational (info); neutral without it
 * @slot top-start - a glyph
 * @slot caption - the title
 * @slot description - the message
 * @slot top-end - a button for an action or to close the message
 * @slot - further content
 */
@customElement('zrt-notification')
export class ZrtNotification extends LitElement {
  static override styles = [
    elementStyles,
    variantStyles,
    css`
      :host {
        display: flex;
        /* If the text is enlarged, the buttons move below it. */
        flex-wrap: wrap;
        align-items: flex-start;
        gap: var(--zrt-space-12);
        padding: var(--zrt-space-12) var(--zrt-space-16);
        border: 1px solid color-mix(in srgb, var(--tone) 25%, transparent);
        border-radius: var(--zrt-radius);
        background: var(--tint);
        color: var(--zrt-ink);
        font: 400 var(--zrt-font-size) / 1.25rem var(--zrt-font);
      }

      div {
        flex: 1 1 7rem;
        min-width: 0;
        overflow-wrap: anywhere;
      }

      ::slotted([slot='top-start']) {
        flex: none;
        color: var(--tone);
      }

      ::slotted(:is([slot='caption'], [slot='description'])) {
        display: block;
      }

      ::slotted([slot='caption']) {
        font-size: inherit;
        font-weight: 600;
        line-height: inherit;
      }

      ::slotted([slot='top-end']) {
        flex: none;
        margin-block: -6px;
        margin-inline: auto -8px;
      }

      /* On touch screens, buttons are larger. This keeps them next to the first line. */
      @media (pointer: coarse) {
        ::slotted([slot='top-end']) {
          margin-block: -12px;
        }
      }
    `,
  ];

  /**
   * True when screen readers know the element. They only read text that is added to a live region
   * later, not its initial text.
   */
  @state() private isKnown = false;

  protected override firstUpdated(): void {
    setTimeout(() => {
      this.isKnown = true;
    }, timeToBeKnown);
  }

  protected override render() {
    const hidden = (!this.isKnown && this.getAttribute('role') === 'status') || nothing;
    return html`
      <slot name="top-start"></slot>
      <div><slot name="caption" aria-hidden=${hidden}></slot><slot name="description" aria-hidden=${hidden}></slot><slot></slot></div>
      <slot name="top-end"></slot>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-notification': ZrtNotification;
  }
}
