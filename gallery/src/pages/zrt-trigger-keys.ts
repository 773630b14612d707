import '@vandrel/zarnet/button';
import '@vandrel/zarnet/overlay';
import '@vandrel/zarnet/trigger-keys';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'A key is pressed': () => html`
      <zrt-overlay offset="4">
        <zrt-button slot="trigger" id="trigger">Pay period</zrt-button>
        <zrt-trigger-keys for="trigger" keys="Enter ArrowDown"></zrt-trigger-keys>
        <p slot="overlay" class="zrt-container-content">December 7 to December 20</p>
      </zrt-overlay>
    `,
  },
};
