/*
 * Shows a card with a ticked checkbox and a selectable behavior that refers to the card by id.
 * While --zrt-selected is not set, --ground is invalid and the background falls back to
 * transparent.
 */
import '@vandrel/zarnet/selectable-behavior';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'A selected card': () => html`
      <div id="dental" class="zrt-container zrt-container-content" style="--ground: var(--zrt-selected) var(--zrt-brand-tint); background: var(--ground, transparent)">
        <label><input type="checkbox" checked /> Dental plan</label>
        <p>Two visits a year</p>
        <zrt-selectable-behavior for="dental"></zrt-selectable-behavior>
      </div>
    `,
  },
};
