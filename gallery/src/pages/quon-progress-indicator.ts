/*
 * Shows progress as a bar and as rings, with the label inside the element, given by the page, or
 * left out.
 */
import '@vandrel/quon/progress-indicator';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    Bar: () =>
      html`<quon-progress-indicator class="zrt-flex" value="40"></quon-progress-indicator>`,
    'Below its label': () => html`
      <quon-progress-indicator class="zrt-flex" stacked value="66.5"><span slot="label">8 of 12 steps completed</span></quon-progress-indicator>
    `,
    // The upper end of the scale, to compare with the partly filled bars.
    Done: () =>
      html`<quon-progress-indicator class="zrt-flex" stacked value="100"></quon-progress-indicator>`,
    'With a label from the page': () => html`
      <quon-progress-indicator class="zrt-flex" role="progressbar" aria-label="Set-up" value="25"></quon-progress-indicator>
    `,
    // Both ends of the scale and a value between them, since an empty and a full ring are the edge
    // cases.
    Rings: () =>
      html`${[0, 35, 100].map((value) => html`<quon-progress-indicator data-variant="circular" value=${value}></quon-progress-indicator>`)}`,
  },
};
