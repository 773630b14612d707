import { html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';
import { itemStyles } from './item.styles';

/**
 * An entry of a list. The page sets its role, and handles its clicks.
 *
 * @attr role - listitem, or menuitem or option for an entry that users can click
 * @attr aria-disabled - looks disabled
 * @slot start - a picture, a glyph or a check box
 * @slot caption - the title
 * @slot description - secondary text
 * @slot - further content
 * @slot end - content at the end of the row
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
