/*
 * Draws one metric per state: without an indication, good and bad. The caption has a slot, and the
 * value is plain child content.
 */
import '@vandrel/zarnet/metric';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    Plain: () => html`<zrt-metric><span slot="caption">Gross pay</span>$48,216.90</zrt-metric>`,
    Good: () =>
      html`<zrt-metric indication="good"><span slot="caption">Added</span>100</zrt-metric>`,
    Bad: () => html`<zrt-metric indication="bad"><span slot="caption">Failed</span>20</zrt-metric>`,
  },
};
