/*
 * Shows the indication with its variant on the element itself, with data-status on the paragraph
 * around it instead, and with a glyph as its child. That glyph's second argument is the same word
 * as the variant, success.
 */
import '@vandrel/zarnet/status-indication';
import { html } from 'lit';
import { glyph } from '../glyph';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'Every variant, and none': () => html`
      ${['success', 'warning', 'issue', 'info', 'inprogress', ''].map((variant) => html`<zrt-status-indication variant=${variant}></zrt-status-indication>`)}
    `,
    'From the element around it': () =>
      html`<p data-status="issue"><zrt-status-indication></zrt-status-indication> Bank account rejected</p>`,
    'With a glyph of the page': () => html`
      <zrt-status-indication variant="success">
        ${glyph('thumb-up', 'success')}
      </zrt-status-indication>
    `,
  },
};
