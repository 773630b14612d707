/*
 * Places two toasts in one toastbox, a plain one and an affirmative one, without a button to show
 * them.
 */
import '@vandrel/zarnet/toast';
import '@vandrel/zarnet/toastbox';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'With messages, at the top of the window': () => html`
      <zrt-toastbox>
        <zrt-toast>Your report is in the queue.</zrt-toast>
        <zrt-toast data-variant="affirmative">Address removed.</zrt-toast>
      </zrt-toastbox>
    `,
  },
};
