import { html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { boxlessStyles } from '../element-styles/element-styles';

/**
 * An invisible wrapper that isn't included in copies of the page. A copy replaces itself with its
 * content.
 *
 * @slot - the content
 */
@customElement('zrt-clone-fix')
export class ZrtCloneFix extends LitElement {
  static override styles = boxlessStyles;

  /**
   * Tells the original from a copy: cloning copies the attribute `hydrated`, but not this member.
   */
  private isOriginal = false;

  override connectedCallback(): void {
    super.connectedCallback();
    if (this.hasAttribute('hydrated') && !this.isOriginal) {
      this.parentElement?.append(...this.childNodes);
      this.remove();
      return;
    }
    this.isOriginal = true;
    this.toggleAttribute('hydrated', true);
  }

  protected override render() {
    return html`<slot></slot>`;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-clone-fix': ZrtCloneFix;
  }
}
