/*
 * Places the reset behavior inside a compact button, which is the only state here.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/reset-behavior';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'In a button': () =>
      html`<zrt-button data-variant="compact-nobg"><zrt-reset-behavior></zrt-reset-behavior></zrt-button>`,
  },
};
