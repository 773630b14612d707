/*
 * Shows notification banners in several variants, with and without a button, a tone and the option
 * to hide them. One function turns texts and options into a state, and the page below lists the
 * calls.
 */
import '@vandrel/quon/notification-banner';
import '@vandrel/zarnet/button';
import { html, nothing } from 'lit';
import { glyph } from '../glyph';
import type { Page } from '../page';

/**
 * Returns a function, so the template is built when the state is rendered. The options come after
 * the extra content, so a caller that needs only options still has to pass nothing in its place,
 * as the last state does.
 */
const state =
  (
    variant: string,
    caption: string,
    description: string,
    more: unknown = nothing,
    { dismissible = false, tone = '' } = {},
  ) =>
  () =>
    html`
    <quon-notification-banner class="zrt-flex" data-variant=${variant} data-tone=${tone} ?data-has-default=${dismissible}>
      <h3 slot="caption">${caption}</h3>
      <span slot="description">${description}</span>
      ${more}
    </quon-notification-banner>
  `;

const warning = glyph('notification-exclamation-triangle', 'top-start');

export const page: Page = {
  states: {
    New: state(
      'new',
      'Reports have moved',
      'You find them in the menu now.',
      html`<zrt-button slot="top-end">Show me</zrt-button>`,
    ),
    Monetary: state(
      'monetary',
      'Save for retirement',
      'Offer your people a plan from $50 a month.',
    ),
    Benefits: state(
      'benefits',
      'Health insurance for small teams',
      'Compare three plans in five minutes.',
    ),
    'A warning': state(
      'new',
      'Some employee data is missing',
      'The tests cannot run without it.',
      warning,
      { tone: 'warning' },
    ),
    'With a button that hides it': state(
      '',
      'Hang tight',
      'We are setting up your account.',
      nothing,
      { dismissible: true },
    ),
  },
};
