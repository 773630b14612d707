/*
 * Shows two ways to toggle a paragraph: from inside the button that controls it, and from outside
 * through the id of a check box.
 */
import '@vandrel/zarnet/attribute-toggle';
import '@vandrel/zarnet/button';
import { html } from 'lit';
import type { Page } from '../page';

/**
 * In both states aria-controls sits on the control and names the paragraph; the toggle itself
 * holds no reference to it.
 */
export const page: Page = {
  states: {
    'Hides and shows': () => html`
      <zrt-button aria-controls="gallery-hint">Hint<zrt-attribute-toggle></zrt-attribute-toggle></zrt-button>
      <p id="gallery-hint">Submit by Monday, 5:00 pm.</p>
    `,
    'Controlled by a check box': () => html`
      <label><input type="checkbox" id="gallery-box" aria-controls="gallery-details" checked /> Without details</label>
      <zrt-attribute-toggle for="gallery-box"></zrt-attribute-toggle>
      <p id="gallery-details">Two of 24 payees need attention.</p>
    `,
  },
};
