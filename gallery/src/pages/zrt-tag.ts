/*
 * Draws a tag for each entry in a list of variants, and one that holds a count inside a button.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/tag';
import { html } from 'lit';
import type { Page } from '../page';

const variants = ['', 'warmGrey', 'coolGrey', 'teal', 'yellow', 'blue'];

export const page: Page = {
  states: {
    Variants: () =>
      html`${variants.map((variant) => html`<zrt-tag data-variant=${variant}>Custom</zrt-tag>`)}`,
    'A count in a button': () =>
      html`<zrt-button>Filter <zrt-tag data-variant="teal">3</zrt-tag></zrt-button>`,
  },
};
