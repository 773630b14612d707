/*
 * Tries the key trigger on the shared pay period overlay, with Enter and ArrowDown.
 */
import '@vandrel/zarnet/trigger-keys';
import { html } from 'lit';
import type { Page } from '../page';
import { payPeriod } from './zrt-trigger-events';

export const page: Page = {
  states: {
    'Opens with a key': () =>
      payPeriod(html`<zrt-trigger-keys for="trigger" keys="Enter ArrowDown"></zrt-trigger-keys>`),
  },
};
