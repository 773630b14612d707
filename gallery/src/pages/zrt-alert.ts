/*
 * Shows an alert with one line of text.
 */
import '@vandrel/zarnet/alert';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'A text': () => html`<zrt-alert>The payroll was not submitted.</zrt-alert>`,
  },
};
