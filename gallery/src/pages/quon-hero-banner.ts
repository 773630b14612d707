/*
 * Shows a banner with an illustration at its start: with texts and a button, with texts alone, and
 * with an empty caption.
 */
import '@vandrel/quon/hero-banner';
import '@vandrel/zarnet/button';
import { html } from 'lit';
import type { Page } from '../page';

/**
 * The icon is a reference to a symbol by its id in the same document, so the circle stays empty if
 * that symbol is not there. It is hidden from assistive technology, which gets the caption
 * instead.
 */
const illustration = html`
  <div slot="start" class="quon-illustration-circle" aria-hidden="true">
    <svg zrt-icon><use href="#quon-i-time-calendar-01"></use></svg>
  </div>
`;

export const page: Page = {
  states: {
    'With an action': () => html`
      <quon-hero-banner class="zrt-flex">
        ${illustration}
        <h3 slot="caption">You see the company as of January 1, 2026</h3>
        <span slot="description">Changes that take effect later are not shown.</span>
        <zrt-button>Back to today</zrt-button>
      </quon-hero-banner>
    `,
    'Caption and description': () => html`
      <quon-hero-banner class="zrt-flex">
        ${illustration}
        <h3 slot="caption">Upload last year’s totals</h3>
        <span slot="description">We compare them with what you have paid through us.</span>
      </quon-hero-banner>
    `,
    'Only an illustration': () =>
      html`<quon-hero-banner>${illustration}<span slot="caption"></span></quon-hero-banner>`,
  },
};
