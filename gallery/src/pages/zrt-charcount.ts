/*
 * Puts a counter in the end slot of an input container, after the field it belongs to. The same
 * six-letter value, "Closed", stays under a max of 100 and goes one over a max of 5.
 */
import '@vandrel/zarnet/charcount';
import '@vandrel/zarnet/input-container';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'With a limit': () => html`
      <zrt-input-container class="zrt-flex">
        <label slot="label" for="note">Note</label>
        <input id="note" value="Closed" /><zrt-charcount slot="end" max="100"></zrt-charcount>
      </zrt-input-container>
    `,
    'Over the limit': () => html`
      <zrt-input-container class="zrt-flex">
        <label slot="label" for="code">Code</label>
        <input id="code" value="Closed" /><zrt-charcount slot="end" max="5"></zrt-charcount>
      </zrt-input-container>
    `,
    // Counts words instead and sets no max; the text has 22 characters but five words.
    Words: () => html`
      <zrt-input-container class="zrt-flex">
        <label slot="label" for="review">Review</label>
        <textarea id="review">It's fine, all in all.</textarea><zrt-charcount slot="end" words></zrt-charcount>
      </zrt-input-container>
    `,
  },
};
