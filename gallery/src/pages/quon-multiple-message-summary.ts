/*
 * Shows a summary of message counts, set as attributes: errors with warnings, errors alone, and
 * warnings with open given as the text false.
 */
import '@vandrel/quon/multiple-message-summary';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'Errors and warnings': () =>
      html`<quon-multiple-message-summary error="2" warning="1"></quon-multiple-message-summary>`,
    'Errors only': () =>
      html`<quon-multiple-message-summary error="2"></quon-multiple-message-summary>`,
    Closed: () =>
      html`<quon-multiple-message-summary warning="3" open="false"></quon-multiple-message-summary>`,
  },
};
