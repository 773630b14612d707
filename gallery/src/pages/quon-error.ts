/*
 * Shows an error element in its variants, most of them built by one factory that shares a failure
 * and a retry button.
 */
import '@vandrel/quon/error';
import '@vandrel/quon/retry-behavior';
import '@vandrel/zarnet/button';
import { html, nothing } from 'lit';
import type { Page } from '../page';

const failure = new Error('No answer');
const retry = html`
  <zrt-button slot="retry" data-variant="primary"><quon-retry-behavior></quon-retry-behavior></zrt-button>
`;

/**
 * Returns a render function, so the states below call it directly. Without a variant, lit's
 * nothing leaves the attribute out. Passing nothing as the second argument drops the retry button,
 * while undefined would bring in the default.
 */
const state =
  (variant?: string, more: unknown = retry, style = '') =>
  () =>
    html`
    <div class="zrt-flex" style=${style}><quon-error data-variant=${variant ?? nothing} .error=${failure}>${more}</quon-error></div>
  `;

export const page: Page = {
  states: {
    'Full size': state(),
    Minimal: state('minimal'),
    'As a message': state('message'),
    'No retry': state('minimal', nothing),
    'Own texts': state(
      'minimal',
      html`<span slot="caption">The tax agencies could not be updated.</span><span slot="unavailable">Call us at 555-0114.</span>`,
    ),
    'On a dark background': () => html`
      <div class="zrt-flex" style="background: var(--zrt-brand-strong)">
        <quon-error data-variant="minimal" data-color-scheme="white" .error=${failure}>${retry}</quon-error>
      </div>
    `,
    'No error': () => html`<quon-error>${retry}<p>24 payees are ready.</p></quon-error>`,
  },
};
