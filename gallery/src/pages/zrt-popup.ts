/*
 * Shows popups that hold a menu, open and closed, and one that holds a panel of controls. The two
 * menu states share their trigger and menu templates.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/menu';
import '@vandrel/zarnet/menuitem';
import '@vandrel/zarnet/popup';
import { html } from 'lit';
import { glyph } from '../glyph';
import type { Page } from '../page';

const more = html`
  <zrt-button slot="trigger" data-variant="compact-nobg" aria-label="More actions">
    ${glyph('dots-three')}
  </zrt-button>
`;
/**
 * The empty object as default lets a caller write menu(), which leaves the submenu closed. The
 * submenu's trigger has no data-close, unlike the items that end the choice.
 */
const menu = ({ isSubmenuOpen = false } = {}) => html`
  <zrt-menu>
    <zrt-menuitem data-close>Open report</zrt-menuitem>
    <zrt-popup activation="submenu" placement="beside" ?open=${isSubmenuOpen}>
      <zrt-menuitem slot="trigger">Add to set</zrt-menuitem>
      <zrt-menu><zrt-menuitem data-close>Default</zrt-menuitem><zrt-menuitem data-close>Custom</zrt-menuitem></zrt-menu>
    </zrt-popup>
    <zrt-menuitem data-close data-destructive>Delete</zrt-menuitem>
  </zrt-menu>
`;
/**
 * The event starts at the clicked element inside the panel. It has to bubble, because otherwise an
 * ordinary listener on an element around the button, such as the popup, would not be called.
 */
const dismiss = ({ target }: Event) =>
  target!.dispatchEvent(new Event('dismiss', { bubbles: true }));

export const page: Page = {
  states: {
    'A menu and its submenu, open': () => html`
      <div style="min-height: 190px"><zrt-popup open activation="menu">${more}${menu({ isSubmenuOpen: true })}</zrt-popup></div>
    `,
    'A menu, closed': () =>
      html`<zrt-popup activation="menu" alignment="end">${more}${menu()}</zrt-popup>`,
    'A panel': () => html`
      <zrt-popup>
        <zrt-button slot="trigger">Filter</zrt-button>
        <section class="zrt-container-content" aria-label="Filter">
          <p><label><input type="checkbox" /> Only unpaid</label></p>
          <p><label><input type="checkbox" /> Only mine</label></p>
          <div class="zrt-button-group"><zrt-button data-variant="primary" @click=${dismiss}>Apply</zrt-button></div>
        </section>
      </zrt-popup>
    `,
  },
};
