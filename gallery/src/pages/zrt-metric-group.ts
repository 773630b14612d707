/*
 * Draws three metrics in one group. The first has no indication, and the other two are marked good
 * and bad.
 */
import '@vandrel/zarnet/metric';
import '@vandrel/zarnet/metric-group';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'Side by side': () => html`
      <zrt-metric-group class="zrt-flex">
        <zrt-metric><span slot="caption">Rows</span>120</zrt-metric>
        <zrt-metric indication="good"><span slot="caption">Added</span>100</zrt-metric>
        <zrt-metric indication="bad"><span slot="caption">Failed</span>20</zrt-metric>
      </zrt-metric-group>
    `,
  },
};
