import { html, LitElement, type PropertyValues } from 'lit';
import { customElement, property, state } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';
import { avatarStyles } from './avatar.styles';

/**
 * The picture of a person or a company, or the initials if there is no picture.
 *
 * @attr data-size - small or medium
 * @attr class - circle (default) for a person, square for a company
 * @fires error - the picture can't be loaded. The initials are shown until `src` changes
 * @slot - the initials, with the classes fallback and color-1 to color-5
 */
@customElement('zrt-avatar')
export class ZrtAvatar extends LitElement {
  static override styles = [elementStyles, avatarStyles];

  @property() src = '';
  /**
   * The person's name for screen readers. Leave it out if the name is shown next to the picture.
   */
  @property() alt = '';
  @state() private failed = false;

  protected override willUpdate(changed: PropertyValues<this>): void {
    if (changed.has('src')) this.failed = false;
  }

  protected override render() {
    if (this.src && !this.failed)
      return html`<img loading="lazy" src=${this.src} alt=${this.alt} @error=${this.fail} />`;
    return this.alt
      ? html`<span role="img" aria-label=${this.alt}><slot></slot></span>`
      : html`<slot></slot>`;
  }

  private fail() {
    this.failed = true;
    this.dispatchEvent(new Event('error'));
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-avatar': ZrtAvatar;
  }
}
