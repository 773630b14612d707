/*
 * Shows pills as notes, as removable choices, as switches and as holders of several states. The
 * removable ones come from a list of names, and each gets an id from its index, such as chosen-0,
 * which the button inside repeats in aria-controls. A pill with several states holds one span for
 * each, marked by data-state; one example names its state and the other leaves it out.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/dismiss-behavior';
import '@vandrel/zarnet/pill';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    Notes: () =>
      html`<zrt-pill>Approximate</zrt-pill><zrt-pill data-variant="danger">Action needed</zrt-pill>`,
    'Chosen people': () =>
      html`${['Marisol Alvarez', 'Cole Bennett'].map(
        (name, index) => html`
          <zrt-pill id="chosen-${index}">
            ${name}<zrt-button data-variant="compact-nobg" aria-controls="chosen-${index}"><zrt-dismiss-behavior aria-label="Remove ${name}"></zrt-dismiss-behavior></zrt-button>
          </zrt-pill>
        `,
      )}`,
    // Covers the four combinations of checked and disabled.
    Switches: () => html`
      <zrt-pill switch>Overtime</zrt-pill><zrt-pill switch checked>Holidays</zrt-pill>
      <zrt-pill switch disabled>Overtime</zrt-pill><zrt-pill switch checked disabled>Holidays</zrt-pill>
    `,
    'Several states': () => html`
      <zrt-pill aria-label="How often">
        <span data-state="weekly">Every week</span><span data-state="biweekly">Every two weeks</span><span data-state="monthly">Every month</span>
      </zrt-pill>
      <zrt-pill aria-label="How often" state="monthly" disabled>
        <span data-state="weekly">Every week</span><span data-state="monthly">Every month</span>
      </zrt-pill>
    `,
    'A long text': () =>
      html`<zrt-pill>Everyone who works in the bakery on Saturdays, on Sundays or on the eve of a holiday</zrt-pill>`,
  },
};
