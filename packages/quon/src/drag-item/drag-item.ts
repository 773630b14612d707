import { elementStyles } from '@vandrel/zarnet/element-styles';
import { css, html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { LightDomObserver } from '../light-dom-observer/light-dom-observer';

/**
 * A row that the user can drag to another place. The button in the slot `drag-handle` needs a
 * `zrt-dnd-behavior`, and the id of the row in `aria-controls`.
 *
 * @attr aria-grabbed - true while the row is dragged. The behaviour sets it
 * @slot drag-handle - the button that drags the row
 * @slot - the item
 * @slot dragged - replaces the item while the row is dragged
 * @slot item-summary - a summary below the item
 * @slot end - content at the end of the row, where the row can't be dragged
 */
@customElement('quon-drag-item')
export class QuonDragItem extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: flex;
        align-items: center;
        gap: var(--zrt-space-12);
        padding: var(--zrt-space-8) var(--zrt-space-12);
        border: 1px solid var(--zrt-line);
        border-radius: var(--zrt-radius);
        background: var(--zrt-surface);
        color: var(--zrt-ink);
        font: 400 var(--zrt-font-size) / 1.25rem var(--zrt-font);
      }

      :host([aria-grabbed='true']) {
        border-color: var(--zrt-brand);
        background: var(--zrt-brand-tint);
      }

      .draggable {
        display: flex;
        flex: 1;
        align-items: center;
        gap: var(--zrt-space-8);
        min-width: 0;
      }

      ::slotted(:is([slot='drag-handle'], [slot='end'])) {
        flex: none;
      }

      .content {
        flex: 1;
        min-width: 0;
        overflow-wrap: anywhere;
      }

      .summary {
        color: var(--zrt-ink-2);
      }

      [hidden],
      :host(:not([aria-grabbed='true'])) .dragged,
      :host([aria-grabbed='true']) .item:not([data-keep]) {
        display: none;
      }
    `,
  ];

  private readonly content = new LightDomObserver(this);

  protected override render() {
    const hasDragged = this.content.has('dragged');
    return html`
      <div class="draggable">
        <slot name="drag-handle"></slot>
        <div class="content">
          <div class="item" ?data-keep=${!hasDragged}><slot></slot></div>
          <div class="dragged" ?hidden=${!hasDragged}><slot name="dragged"></slot></div>
          <div class="summary" ?hidden=${!this.content.has('item-summary')}><slot name="item-summary"></slot></div>
        </div>
      </div>
      <slot name="end"></slot>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-drag-item': QuonDragItem;
  }
}
