/*
 * Supplies two states of the menu: one grouped by a heading and a rule, and one laid out as a bar
 * with a submenu. Each state is a function that returns a lit template, and the imports without
 * names are there only to run their modules.
 */
import '@vandrel/zarnet/menu';
import '@vandrel/zarnet/menuitem';
import '@vandrel/zarnet/popup';
import { html } from 'lit';
import { glyph } from '../glyph';
import type { Page } from '../page';

/**
 * Built once, when the module loads, and placed in the one item that carries the mark.
 */
const check = glyph('control-checkmark', 'end');

export const page: Page = {
  states: {
    'A menu with groups': () => html`
      <div class="zrt-container" style="padding: 4px">
        <zrt-menu aria-label="Run date">
          <h3 role="presentation">Run date</h3>
          <zrt-menuitem>Last 30 days ${check}</zrt-menuitem>
          <zrt-menuitem>Last 90 days</zrt-menuitem>
          <hr />
          <zrt-menuitem>Custom range</zrt-menuitem>
        </zrt-menu>
      </div>
    `,
    'A menu bar': () => html`
      <zrt-menu role="menubar" aria-label="View">
        <zrt-menuitem>Day</zrt-menuitem>
        <zrt-menuitem>Week</zrt-menuitem>
        <zrt-popup activation="submenu">
          <zrt-menuitem slot="trigger">More</zrt-menuitem>
          <zrt-menu><zrt-menuitem data-close>Month</zrt-menuitem><zrt-menuitem data-close>Year</zrt-menuitem></zrt-menu>
        </zrt-popup>
      </zrt-menu>
    `,
  },
};
