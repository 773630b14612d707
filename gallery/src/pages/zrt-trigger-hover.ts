/*
 * Tries the hover trigger on the shared pay period overlay, with a delay of 500.
 */
import '@vandrel/zarnet/trigger-hover';
import { html } from 'lit';
import type { Page } from '../page';
import { payPeriod } from './zrt-trigger-events';

export const page: Page = {
  states: {
    'Opens when the pointer stays on it': () =>
      payPeriod(html`<zrt-trigger-hover for="trigger" delay="500"></zrt-trigger-hover>`),
  },
};
