/*
 * Shows the pager at several positions and in its minimal variant. The index counts from zero:
 * 1249 is the last of 1250 pages.
 */
import '@vandrel/zarnet/pager';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'In the middle': () => html`<zrt-pager index="2" pages="12"></zrt-pager>`,
    'At the first page': () => html`<zrt-pager pages="5"></zrt-pager>`,
    'At the last of many': () => html`<zrt-pager index="1249" pages="1250"></zrt-pager>`,
    Minimal: () => html`<zrt-pager variant="minimal" index="1" pages="4"></zrt-pager>`,
  },
};
