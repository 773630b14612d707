/*
 * Shows retry behaviors inside buttons: with their own text, with a text from the page, and with a
 * limit of two. The button supplies the look, the nested element the behavior.
 */
import '@vandrel/quon/retry-behavior';
import '@vandrel/zarnet/button';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'Without a text': () =>
      html`<zrt-button data-variant="primary"><quon-retry-behavior></quon-retry-behavior></zrt-button>`,
    'With a text': () =>
      html`<zrt-button><quon-retry-behavior>Refresh the list</quon-retry-behavior></zrt-button>`,
    'Two retries at most': () =>
      html`<zrt-button><quon-retry-behavior limit="2"></quon-retry-behavior></zrt-button>`,
  },
};
