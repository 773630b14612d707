/*
 * Shows the loader marked as a polite live region that is busy.
 */
import '@vandrel/zarnet/skeletal-loader';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'While content loads': () =>
      html`<zrt-skeletal-loader aria-live="polite" aria-busy="true"></zrt-skeletal-loader>`,
  },
};
