import { html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';
import { itemStyles } from './item.styles';

/**
 * An entry of a list. What a press does is up to the page, which gives it its role, its id and its
 * listeners.
 *
 * @attr role - listitem, or menuitem or option for an entry that can be pressed
 * @attr aria-disabled - shown as not to be had
 * @slot start - a picture, a glyph or a check box
 * @slot caption - the title
 * @slot description - secondary text
 * @slot - further content
 * @slot end - what stands at the end of the row
 * @slot trigger - a control at the end of the row that opens something
 * @csspart main-group - all but the end
 * @csspart inner-content-group - caption, description and further content
 */
@customElement('zrt-item')
export class ZrtItem extends LitElement {
  static override styles = [elementStyles, itemStyles];

  protected override render() {
    return html`
      <div part="main-group">
        <slot name="start"></slot>
        <div part="inner-content-group"><slot name="caption"></slot><slot name="description"></slot><slot></slot></div>
      </div>
      <div class="end"><slot name="end"></slot><slot name="trigger"></slot></div>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-item': ZrtItem;
  }
}
