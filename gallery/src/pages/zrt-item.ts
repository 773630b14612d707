/*
 * Shows one item element in the roles of a list entry, a menu entry and an option, and once
 * without a role. The role and the focus order come from the attributes written here, while the
 * slots for start, caption, description, end and trigger place the content.
 */
import '@vandrel/zarnet/avatar';
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/item';
import '@vandrel/zarnet/status';
import '@vandrel/zarnet/tag';
import { html } from 'lit';
import { glyph } from '../glyph';
import type { Page } from '../page';

/**
 * An empty state short-circuits the && to an empty string, which renders no status. With a state
 * such as "Missing punch", a second element joins the amount in the end slot and follows it in
 * document order.
 */
const person = (initials: string, name: string, hours: string, amount: string, state = '') => html`
  <zrt-item role="listitem">
    <zrt-avatar slot="start" data-size="small"><span class="fallback">${initials}</span></zrt-avatar>
    <span slot="caption">${name}</span>
    <span slot="description">${hours}</span>
    <span slot="end">${amount}</span>
    ${state && html`<zrt-status slot="end" data-variant="warning">${state}</zrt-status>`}
  </zrt-item>
`;

/**
 * In the menu and the listbox, exactly one item has tabindex 0 and the others have -1, so the Tab
 * key stops once per group. No keyboard behavior is included here, so arrow keys do not move the
 * focus between them. The disabled menu entry is marked by aria-disabled only.
 */
export const page: Page = {
  states: {
    'In a list': () => html`
      <div role="list" class="zrt-flex">
        ${person('MA', 'Alvarez, Marisol', '80.00 h', '$1,960.00')}
        ${person('CB', 'Bennett, Cole', 'Salary', '$2,884.62')}
        ${person('AC', 'Chowdhury, Anika', '76.25 h', '$2,363.75', 'Missing punch')}
      </div>
    `,
    'In a menu': () => html`
      <div role="menu" aria-label="Actions">
        <zrt-item role="menuitem" tabindex="0">${glyph('editing-pencil', 'start')}<span slot="caption">Rename</span></zrt-item>
        <zrt-item role="menuitem" tabindex="-1">${glyph('print-printer', 'start')}<span slot="caption">Print</span></zrt-item>
        <zrt-item role="menuitem" tabindex="-1" aria-disabled="true">${glyph('lock-locked', 'start')}<span slot="caption">Archive</span></zrt-item>
      </div>
    `,
    'Options to select': () => html`
      <div role="listbox" aria-label="Training">
        <zrt-item role="option" tabindex="0" aria-selected="true">
          <span slot="caption">Food safety</span><span slot="description">Updated December 2</span>
        </zrt-item>
        <zrt-item role="option" tabindex="-1"><span slot="caption">First aid</span><span slot="description">Updated November 12</span></zrt-item>
      </div>
    `,
    'Free content and a trigger': () => html`
      <zrt-item class="zrt-flex">
        Filters<zrt-tag slot="end" data-variant="teal">3</zrt-tag>
        <zrt-button slot="trigger" data-variant="compact-nobg" aria-label="More actions">${glyph('dots-three')}</zrt-button>
      </zrt-item>
    `,
  },
};
