/*
 * Shows an overlay that opens with a click, and exports its template for the pages on hover and
 * keys. The trigger element that a caller passes must refer to the id trigger, which the overlay's
 * button carries.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/overlay';
import '@vandrel/zarnet/trigger-events';
import { html, type TemplateResult } from 'lit';
import type { Page } from '../page';

/** Returns an overlay for trying a behavior that opens one. */
export const payPeriod = (trigger: TemplateResult) => html`
  <zrt-overlay offset="4">
    <zrt-button slot="trigger" id="trigger">Pay period</zrt-button>
    ${trigger}
    <p slot="overlay" class="zrt-container-content">December 7 to December 20</p>
  </zrt-overlay>
`;

export const page: Page = {
  states: {
    'Opens with a click': () =>
      payPeriod(html`<zrt-trigger-events for="trigger" events="click"></zrt-trigger-events>`),
  },
};
