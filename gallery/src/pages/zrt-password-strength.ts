/*
 * Makes a state for each sample password, with the strength as its title. The sample is passed as
 * a property, not as an attribute.
 */
import '@vandrel/zarnet/password-strength';
import { html } from 'lit';
import type { Page } from '../page';

const passwords = {
  Weak: 'bakery',
  Fair: 'bakery12345',
  Strong: 'Bakery-12345',
  'Very strong': 'correct horse battery staple',
};

export const page: Page = {
  states: Object.fromEntries(
    Object.entries(passwords).map(([name, value]) => [
      name,
      () => html`<zrt-password-strength .value=${value}></zrt-password-strength>`,
    ]),
  ),
};
