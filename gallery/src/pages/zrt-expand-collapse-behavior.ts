/*
 * Connects a button to the section it expands through a shared id, which has to differ between
 * states because aria-controls looks it up in the document. When texts are given they go into the
 * behavior's expand and collapse slots and the fixed word "Exceptions" is dropped; otherwise Lit
 * renders nothing for the undefined texts and the word stands beside the arrow.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/expand-collapse-behavior';
import { html, type TemplateResult } from 'lit';
import type { Page } from '../page';

/** The button has a text beside its arrow, or `texts` that change when it is clicked. */
const state =
  (id: string, { open = false, texts }: { open?: boolean; texts?: TemplateResult }) =>
  () =>
    html`
  <div>
    <zrt-button data-variant="tertiary" aria-controls=${id}>
      <zrt-expand-collapse-behavior ?open=${open}>${texts}</zrt-expand-collapse-behavior>${texts ? '' : 'Exceptions'}
    </zrt-button>
    <section id=${id} class="quon-collapse-container">Two punches are missing in the week of December 7.</section>
  </div>
`;

/**
 * The empty object is needed because the options parameter itself has no default, only its open
 * field has.
 */
export const page: Page = {
  states: {
    Closed: state('gallery-closed', {}),
    Open: state('gallery-open', { open: true }),
    'With its own texts': state('gallery-own-texts', {
      texts: html`<span slot="expand">Show more</span><span slot="collapse">Show less</span>`,
    }),
    'In a button without a text': () => html`
      <zrt-button data-variant="compact-nobg" aria-controls="gallery-bare"><zrt-expand-collapse-behavior></zrt-expand-collapse-behavior></zrt-button>
      <h3>Exceptions</h3>
      <section id="gallery-bare">Two punches are missing in the week of December 7.</section>
    `,
  },
};
