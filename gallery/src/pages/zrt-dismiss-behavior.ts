/*
 * Places the behavior inside a button. In the first state the button's aria-controls names the
 * very section that contains it; in the second there is no controlled element, and the behavior
 * has an aria-label instead.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/dismiss-behavior';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'Hides what its button controls': () => html`
      <section id="gallery-notice" class="zrt-layout-flexbox zrt-align-center">
        Pay stubs are ready.
        <zrt-button data-variant="compact-nobg" aria-controls="gallery-notice"><zrt-dismiss-behavior></zrt-dismiss-behavior></zrt-button>
      </section>
    `,
    'With its own name': () => html`
      <zrt-button data-variant="compact-nobg"><zrt-dismiss-behavior aria-label="Remove w4.pdf"></zrt-dismiss-behavior></zrt-button>
    `,
  },
};
