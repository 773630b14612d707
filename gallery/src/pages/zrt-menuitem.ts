/*
 * Shows the kinds of menu item together in one menu: plain, with glyphs around the text, disabled,
 * opening a submenu and destructive. The submenu's trigger is itself a menu item, put in the
 * popup's trigger slot, and the nested menu is the popup's other child.
 */
import '@vandrel/zarnet/menu';
import '@vandrel/zarnet/menuitem';
import '@vandrel/zarnet/popup';
import { html } from 'lit';
import { glyph } from '../glyph';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'Every kind': () => html`
      <div class="zrt-container" style="padding: 4px">
        <zrt-menu aria-label="Report">
          <zrt-menuitem>Open</zrt-menuitem>
          <zrt-menuitem>${glyph('print-printer', 'start')} Print ${glyph('control-checkmark', 'end')}</zrt-menuitem>
          <zrt-menuitem disabled>Share</zrt-menuitem>
          <zrt-popup activation="submenu" placement="beside">
            <zrt-menuitem slot="trigger">Add to set</zrt-menuitem>
            <zrt-menu><zrt-menuitem data-close>Default</zrt-menuitem></zrt-menu>
          </zrt-popup>
          <zrt-menuitem data-destructive>Delete</zrt-menuitem>
        </zrt-menu>
      </div>
    `,
  },
};
