import '@vandrel/zarnet/button';
import '@vandrel/zarnet/overlay';
import '@vandrel/zarnet/trigger-events';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'It is clicked': () => html`
      <zrt-overlay offset="4">
        <zrt-button slot="trigger" id="trigger">Pay period</zrt-button>
        <zrt-trigger-events for="trigger" events="click"></zrt-trigger-events>
        <p slot="overlay" class="zrt-container-content">December 7 to December 20</p>
      </zrt-overlay>
    `,
  },
};
