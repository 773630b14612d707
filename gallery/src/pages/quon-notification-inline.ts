/*
 * Shows one inline notification for each entry of a table, so a new entry is enough to get a new
 * state.
 */
import '@vandrel/quon/notification-inline';
import { html } from 'lit';
import type { Page } from '../page';

/**
 * The key serves twice: unchanged as data-variant, and with a capital as the name of the state, so
 * info becomes Info. It must not be empty.
 */
const notices = {
  info: ['Sent to the agency', 'It answers within five business days.'],
  warning: ['The rate is old', 'It has not changed since 2023.'],
  danger: ['This file is too large', 'Choose one below 5 MB.'],
  success: ['The account is verified', 'Deposits start with the next payroll.'],
  timeout: ['The code has run out', 'Ask for a new one.'],
};

export const page: Page = {
  states: Object.fromEntries(
    Object.entries(notices).map(([variant, [caption, text]]) => [
      variant[0]!.toUpperCase() + variant.slice(1),
      () => html`
        <quon-notification-inline class="zrt-flex" data-variant=${variant}><span slot="caption">${caption}</span>${text}</quon-notification-inline>
      `,
    ]),
  ),
};
