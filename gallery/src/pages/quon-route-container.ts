/*
 * Shows a region that is filled and emptied by direct calls to its navigate method, without a
 * router.
 */
import '@vandrel/quon/route-container';
import '@vandrel/zarnet/button';
import { html } from 'lit';
import { answerWithCard } from '../answer-with-card';
import type { Page } from '../page';

/**
 * Finds the region through the parent of the pressed button, so both must stay inside the same
 * wrapper. Passing null as the component takes the content away.
 */
const show =
  (component: string | null) =>
  ({ currentTarget }: Event) =>
    void (currentTarget as Element)
      .parentElement!.querySelector('quon-route-container')!
      .navigate(component, { year: 2025 });

export const page: Page = {
  states: {
    'Shows and removes a component': () => html`
      <div @lazyload=${answerWithCard}>
        <zrt-button @click=${show('Payroll summary')}>Show the summary</zrt-button>
        <zrt-button @click=${show(null)}>Take it away</zrt-button>
        <quon-route-container route-id="gallery.region"></quon-route-container>
      </div>
    `,
  },
};
