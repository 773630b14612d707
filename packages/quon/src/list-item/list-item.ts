import { elementStyles } from '@vandrel/zarnet/element-styles';
import '@vandrel/zarnet/item';
import { css, html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';

/**
 * A row of a list with its own frame.
 *
 * @attr class - zrt-container-content for rows that fill a card. They have only a line between them
 * @attr role - listitem, in a list
 * @slot start - a picture or a glyph
 * @slot caption - the title, and content next to it
 * @slot description - secondary text
 * @slot - further content
 * @slot end - content at the end of the row
 * @csspart item - the row
 */
@customElement('quon-list-item')
export class QuonListItem extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: block;
      }

      zrt-item {
        padding: var(--zrt-space-12) var(--zrt-space-20);
        border: 1px solid var(--zrt-line);
        background: var(--zrt-surface);
      }

      slot[name='caption'] {
        display: flex;
        flex-wrap: wrap;
        align-items: center;
        gap: var(--zrt-space-4) var(--zrt-space-8);
      }

      /* The row already has the space that this class adds. */
      :host(.zrt-container-content) {
        padding: 0 !important;
      }

      :host(.zrt-container-content) zrt-item {
        border-width: 1px 0 0;
        border-radius: 0;
        background: none;
      }
    `,
  ];

  protected override render() {
    return html`
      <zrt-item part="item">
        <slot name="start" slot="start"></slot>
        <slot name="caption" slot="caption"></slot>
        <slot name="description" slot="description"></slot>
        <slot></slot>
        <slot name="end" slot="end"></slot>
      </zrt-item>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-list-item': QuonListItem;
  }
}
