import '@vandrel/zarnet/button';
import '@vandrel/zarnet/overlay';
import '@vandrel/zarnet/trigger-hover';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'The pointer rests': () => html`
      <zrt-overlay offset="4">
        <zrt-button slot="trigger" id="trigger">Pay period</zrt-button>
        <zrt-trigger-hover for="trigger" delay="500"></zrt-trigger-hover>
        <p slot="overlay" class="zrt-container-content">December 7 to December 20</p>
      </zrt-overlay>
    `,
  },
};
