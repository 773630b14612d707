import { html, LitElement } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';
import { glyph } from '../glyphs/glyphs';
import { fileStyles } from './file.styles';
import { getIcon } from './file-icon';

/**
 * A row that shows a file.
 *
 * @attr aria-invalid - true if the file has an error
 * @slot top - above the row
 * @slot start - replaces the icon
 * @slot caption - the file's name
 * @slot description - secondary text
 * @slot wrapping-end - content that can wrap below the name, such as a remove button
 * @slot end - actions and busy indicators
 * @slot bottom - below the row
 * @slot error - the errors of the file
 * @csspart start-title-container - icon, name and description
 * @csspart title-container - name and description
 * @csspart svg - the icon
 */
@customElement('zrt-file')
export class ZrtFile extends LitElement {
  static override styles = [elementStyles, fileStyles];

  /** The file extension in lower case. It determines the icon. */
  @property() icon = 'blank';

  protected override render() {
    return html`
      <slot name="top"></slot>
      <div class="row">
        <div class="wrapping">
          <div part="start-title-container">
            <slot name="start">${glyph(getIcon(this.icon))}</slot>
            <div part="title-container">
              <slot name="caption"></slot>
              <slot name="description"></slot>
            </div>
          </div>
          <slot name="wrapping-end"></slot>
        </div>
        <slot name="end"></slot>
      </div>
      <slot name="bottom"></slot>
      <slot name="error"></slot>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-file': ZrtFile;
  }
}
