/*
 * Shows a message with an illustration, texts and two buttons, then one with a caption alone and
 * one with the illustration alone. The buttons have no slot and become the default content.
 */
import '@vandrel/quon/illustrated-message';
import '@vandrel/zarnet/button';
import { html } from 'lit';
import type { Page } from '../page';

/**
 * Two states share this template. The slot is part of it, and the icon needs a symbol with this id
 * in the document.
 */
const illustration = html`
  <div slot="top" class="quon-illustration-circle" aria-hidden="true">
    <svg zrt-icon><use href="#zarnet-g-glyph-notification-checked"></use></svg>
  </div>
`;

export const page: Page = {
  states: {
    'With a button': () => html`
      <quon-illustrated-message class="zrt-flex">
        ${illustration}
        <h3 slot="caption">All done</h3>
        <p slot="description">There is nothing that waits for you.</p>
        <zrt-button data-variant="primary">Go to payroll</zrt-button>
        <zrt-button>See what was done</zrt-button>
      </quon-illustrated-message>
    `,
    'Without an illustration': () => html`
      <quon-illustrated-message class="zrt-flex"><h3 slot="caption">No documents yet</h3></quon-illustrated-message>
    `,
    'Only an illustration': () =>
      html`<quon-illustrated-message class="zrt-flex">${illustration}</quon-illustrated-message>`,
  },
};
