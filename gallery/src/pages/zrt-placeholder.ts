/*
 * Shows a placeholder next to a labelled date input in an input container, and one by itself. The
 * label's "for" must stay equal to the input's id.
 */
import '@vandrel/zarnet/input-container';
import '@vandrel/zarnet/placeholder';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'In an input container': () => html`
      <zrt-input-container class="zrt-flex">
        <label slot="label" for="gallery-date">Check date</label><input id="gallery-date" type="date" />
        <zrt-placeholder>Month, day, year</zrt-placeholder>
      </zrt-input-container>
    `,
    Alone: () => html`<zrt-placeholder>Nothing chosen yet</zrt-placeholder>`,
  },
};
