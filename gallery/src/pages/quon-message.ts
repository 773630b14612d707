/*
 * Shows a message as an error, a warning and an information, each through a factory that returns
 * the render function.
 */
import '@vandrel/quon/message';
import '@vandrel/zarnet/button';
import { html } from 'lit';
import type { Page } from '../page';

/**
 * Without an action, the empty string itself comes out of the && and no button is rendered. With
 * "Go there", a button goes into the top-end slot.
 */
const state =
  (variant: string, caption: string, description: string, action = '') =>
  () =>
    html`
  <quon-message class="zrt-flex" data-variant=${variant}>
    <h3 slot="caption">${caption}</h3>
    <span slot="description">${description}</span>
    ${action && html`<zrt-button slot="top-end" data-variant="primary">${action}</zrt-button>`}
  </quon-message>
`;

export const page: Page = {
  states: {
    Error: state(
      'error',
      'The bank account is missing',
      'Add one before you submit the payroll.',
      'Go there',
    ),
    Warning: state(
      'warning',
      'Two punches are missing',
      'Samir Farouk has no time out on December 9.',
    ),
    Info: state('info', 'Time off for 12 people', 'They see it as soon as you submit.'),
  },
};
