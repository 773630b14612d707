import { css, html, LitElement } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { setDefaultAttribute } from '../component-utils/attributes';
import { elementStyles } from '../element-styles/element-styles';
import '../keyboard-navigation/keyboard-navigation';
import '../keyboard-roving-tabindex/keyboard-roving-tabindex';
import '../keyboard-typeahead/keyboard-typeahead';

/**
 * A list of commands, usually in a popup. The arrow keys, Home, End and typed letters move between
 * its items. After a choice, the page closes the popup: by `close()`, or by a `dismiss` event on
 * the item.
 *
 * @attr role - menu (default), or menubar for items next to each other
 * @slot - menu items, `hr` elements between groups, headings, and popups whose trigger is a menu item
 */
@customElement('zrt-menu')
export class ZrtMenu extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: flex;
        flex-direction: column;
        min-width: 160px;
      }

      :host([role='menubar']) {
        flex-flow: row wrap;
        gap: var(--zrt-space-4);
        min-width: 0;
      }

      ::slotted(hr) {
        width: 100%;
        margin: var(--zrt-space-4) 0;
        border: 0;
        border-block-start: 1px solid var(--zrt-line);
      }

      /* Without !important, the page's styles for headings would apply. */
      ::slotted(:is(h2, h3, h4, h5, h6)) {
        padding: var(--zrt-space-8) var(--zrt-space-12) var(--zrt-space-4);
        color: var(--zrt-ink-2);
        font: 600 var(--zrt-font-size-small) / 1rem var(--zrt-font) !important;
      }
    `,
  ];

  @property({ reflect: true }) override role: string | null = null;

  override connectedCallback(): void {
    super.connectedCallback();
    setDefaultAttribute(this, 'role', 'menu');
  }

  protected override render() {
    const orientation = this.role === 'menubar' ? 'horizontal' : 'vertical';
    return html`
      <zrt-keyboard-navigation hidden selector="zrt-menuitem" orientation=${orientation}></zrt-keyboard-navigation>
      <zrt-keyboard-roving-tabindex hidden selector="zrt-menuitem"></zrt-keyboard-roving-tabindex>
      <zrt-keyboard-typeahead hidden selector="zrt-menuitem"></zrt-keyboard-typeahead>
      <slot></slot>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-menu': ZrtMenu;
  }
}
