/*
 * Shows a button that shortens or opens a paragraph, once closed, once open and once with a text
 * that is short from the start. The button points to its paragraph by id.
 */
import '@vandrel/quon/see-more-less-behavior';
import '@vandrel/zarnet/button';
import { html, type TemplateResult } from 'lit';
import type { Page } from '../page';

/**
 * Long enough to fill several lines at the width of 420 pixels set below, so that there is
 * something to cut off.
 */
const about = html`
  Pay dates follow your pay schedule. When one falls on a bank holiday, people are paid on the business day before. Submit the
  payroll two business days earlier, by 5:00 pm, so that the money arrives in time. What you submit later is paid as soon as the
  banks allow, and the portal shows the new date before you confirm. Taxes are paid by us on the date that the agency asks for,
  whatever the pay date is.
`;

/**
 * The id links the button to the paragraph through aria-controls, so it has to differ between the
 * states of this page.
 */
const state =
  (id: string, behavior: TemplateResult, text = about) =>
  () =>
    html`
  <div style="max-width: 420px">
    <p id=${id}>${text}</p>
    <zrt-button data-variant="inline" aria-controls=${id}>${behavior}</zrt-button>
  </div>
`;

export const page: Page = {
  states: {
    Closed: state(
      'gallery-first',
      html`<quon-see-more-less-behavior></quon-see-more-less-behavior>`,
    ),
    Open: state(
      'gallery-all',
      html`<quon-see-more-less-behavior open></quon-see-more-less-behavior>`,
    ),
    'A short text': state(
      'gallery-short',
      html`<quon-see-more-less-behavior></quon-see-more-less-behavior>`,
      html`Pay dates follow your pay schedule.`,
    ),
  },
};
