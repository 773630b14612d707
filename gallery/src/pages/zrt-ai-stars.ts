/*
 * Shows the stars plain and with a gradient, which they inherit from a custom property on the
 * element around them.
 */
import '@vandrel/zarnet/ai-stars';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    Plain: () => html`<zrt-ai-stars></zrt-ai-stars>`,
    'In a colour of the page': () => html`
      <span style="--zrt-background: linear-gradient(135deg, #0d6266, #245f9e)"><zrt-ai-stars></zrt-ai-stars> Suggested answer</span>
    `,
  },
};
