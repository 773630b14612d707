/*
 * Shows a card with an unticked checkbox and a selection behavior that refers to the card by its
 * id, dental.
 */
import '@vandrel/zarnet/selection-behavior';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'A card': () => html`
      <div id="dental" class="zrt-container zrt-container-content">
        <label><input type="checkbox" /> Dental plan</label>
        <p>Two visits a year</p>
        <zrt-selection-behavior for="dental"></zrt-selection-behavior>
      </div>
    `,
  },
};
