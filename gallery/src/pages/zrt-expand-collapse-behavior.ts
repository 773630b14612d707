import '@vandrel/zarnet/button';
import '@vandrel/zarnet/expand-collapse-behavior';
import { html, type TemplateResult } from 'lit';
import type { Page } from '../page';

const state = (id: string, open: boolean, content: TemplateResult | string) => () =>
  html`
  <div>
    <zrt-button data-variant="tertiary" aria-controls=${id}>
      <zrt-expand-collapse-behavior ?open=${open}>${content}</zrt-expand-collapse-behavior>${content ? '' : 'Exceptions'}
    </zrt-button>
    <section id=${id} class="quon-collapse-container">Two punches are missing in the week of December 7.</section>
  </div>
`;

export const page: Page = {
  states: {
    Closed: state('gallery-closed', false, ''),
    Open: state('gallery-open', true, ''),
    'With offers of its own': state(
      'gallery-offers',
      false,
      html`<span slot="expand">Show more</span><span slot="collapse">Show less</span>`,
    ),
    'In a button that holds nothing else': () => html`
      <zrt-button data-variant="compact-nobg" aria-controls="gallery-bare"><zrt-expand-collapse-behavior></zrt-expand-collapse-behavior></zrt-button>
      <h3>Exceptions</h3>
      <section id="gallery-bare">Two punches are missing in the week of December 7.</section>
    `,
  },
};
