/*
 * Shows tooltips that are open, that have various triggers, and that have no trigger and a beak
 * size of 0. The trigger goes in a slot, and the remaining content is the tip, which may hold
 * markup such as a bold word.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/tooltip';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    // The padding leaves room around the button for the open tip.
    Open: () => html`
      <div style="padding: 56px 48px 12px">
        <zrt-tooltip open><zrt-button slot="trigger">Net pay</zrt-button>After taxes and deductions</zrt-tooltip>
      </div>
    `,
    'On a button, a value, and with its own button': () => html`
      <zrt-tooltip><zrt-button slot="trigger">Net pay</zrt-button>After taxes and deductions</zrt-tooltip>
      <zrt-tooltip><span slot="trigger">80.00</span>Hours worked</zrt-tooltip>
      <span>Overtime <zrt-tooltip><b>Overtime</b> counts from the first minute after 40 hours a week, or after 8 hours a day where the state says so.</zrt-tooltip></span>
    `,
    'Without a pointer, beside': () =>
      html`<zrt-tooltip beak-size="0" placement="beside">After taxes and deductions</zrt-tooltip>`,
  },
};
