/*
 * Shows one router that serves two regions, a main one and a side one. The start of a button's
 * route picks the region, so the buttons can change one region and leave the other alone.
 */
import '@vandrel/quon/navigate-behavior';
import '@vandrel/quon/route-container';
import '@vandrel/quon/router';
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/switch';
import { html } from 'lit';
import { answerWithCard } from '../answer-with-card';
import type { Page } from '../page';

/**
 * The route is bound as an attribute, so lit takes care of the quotes in its JSON. A route that
 * ends after the colon names no component, as for the button that removes the help.
 */
const button = (text: string, route: string) => html`
  <zrt-button><quon-navigate-behavior route=${route}>${text}</quon-navigate-behavior></zrt-button>
`;

export const page: Page = {
  states: {
    'Two regions': () => html`
      <quon-router @lazyload=${answerWithCard}>
        ${button('People', 'gallery.main:People')} ${button('Samir Farouk', 'gallery.main:Person:{"name":"Samir Farouk"}')}
        ${button('Help', 'gallery.side:Help')} ${button('No help', 'gallery.side:')}
        <div style="display: grid; flex: 0 0 100%; grid-template-columns: 2fr 1fr; gap: 12px">
          <quon-route-container route-id="gallery.main" mirrored></quon-route-container>
          <quon-route-container route-id="gallery.side" mirrored></quon-route-container>
        </div>
      </quon-router>
    `,
  },
};
