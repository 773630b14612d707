/*
 * Shows a button whose content follows its data-status attribute. A press changes only the
 * attribute; the nested element picks the text that fits.
 */
import '@vandrel/zarnet/attribute-content-toggle';
import '@vandrel/zarnet/button';
import { html } from 'lit';
import type { Page } from '../page';

const showNextState = ({ currentTarget }: Event) => {
  const { dataset } = currentTarget as HTMLElement;
  // Goes from open to paid to void and back to open. No text is marked for void, so that step
  // shows the fallback.
  dataset['status'] = { open: 'paid', paid: 'void' }[dataset['status']!] ?? 'open';
};

export const page: Page = {
  states: {
    'Press to see the next state': () => html`
      <zrt-button id="gallery-status" data-status="open" @click=${showNextState}>
        <zrt-attribute-content-toggle attribute="data-status">
          <span data-attribute-value="open">Open</span>
          <span data-attribute-value="paid">Paid</span>
          <span data-attribute-fallback>Neither open nor paid</span>
        </zrt-attribute-content-toggle>
      </zrt-button>
    `,
  },
};
