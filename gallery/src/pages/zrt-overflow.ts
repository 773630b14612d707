/*
 * Lists five names as buttons in an overflow, with one more button that expands and collapses the
 * rest.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/expand-collapse-behavior';
import '@vandrel/zarnet/overflow';
import { html } from 'lit';
import type { Page } from '../page';

const names = ['Ann Lee', 'Ben Cho', 'Cid Roy', 'Dee Fox', 'Eve Ash'];

/**
 * Only indexes 3 and 4 go to the overflow-end slot, so the count in "Show 2 more" must follow the
 * list's length and this limit.
 */
export const page: Page = {
  states: {
    'Three of five': () => html`
      <zrt-overflow>
        ${names.map((name, index) => html`<zrt-button data-variant="compact" slot=${index < 3 ? '' : 'overflow-end'}>${name}</zrt-button>`)}
        <zrt-button slot="end" data-variant="tertiary">
          <zrt-expand-collapse-behavior><span slot="expand">Show 2 more</span><span slot="collapse">Show 2 fewer</span></zrt-expand-collapse-behavior>
        </zrt-button>
      </zrt-overflow>
    `,
  },
};
