/*
 * Shows buttons that ask a router to put a component into a region. The handler for lazyload sits
 * on the router, which encloses both the button and the region.
 */
import '@vandrel/quon/navigate-behavior';
import '@vandrel/quon/route-container';
import '@vandrel/quon/router';
import '@vandrel/zarnet/button';
import { html } from 'lit';
import { answerWithCard } from '../answer-with-card';
import type { Page } from '../page';

/**
 * The route starts with the route-id of the container below, then names the component; JSON may
 * follow, as in the second state.
 */
const state =
  (route: string, { isDisabled = false } = {}) =>
  () =>
    html`
  <quon-router @lazyload=${answerWithCard}>
    <zrt-button aria-disabled=${isDisabled}><quon-navigate-behavior route=${route}>Show the summary</quon-navigate-behavior></zrt-button>
    <quon-route-container route-id="gallery.summary"></quon-route-container>
  </quon-router>
`;

export const page: Page = {
  states: {
    'Shows a component': state('gallery.summary:Summary'),
    'With a context': state('gallery.summary:Summary:{"year":2025}'),
    'In a disabled button': state('gallery.summary:Summary', { isDisabled: true }),
  },
};
