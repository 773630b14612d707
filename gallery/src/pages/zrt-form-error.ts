/*
 * Feeds the error element in two ways, with text as its content or with an error object as a
 * property, and ends with neither.
 */
import '@vandrel/zarnet/form-error';
import { html } from 'lit';
import type { Page } from '../page';

/**
 * Shared by three states, which differ only in their attributes. The state with several errors
 * passes an object with an inner list and no message of its own.
 */
const error = { message: 'Enter a percentage between 0 and 100.' };

export const page: Page = {
  states: {
    'With its own message': () =>
      html`<zrt-form-error>Enter the date as month, day and year.</zrt-form-error>`,
    'The message of an error': () => html`<zrt-form-error .error=${error}></zrt-form-error>`,
    'Several errors in one': () => html`
      <zrt-form-error .error=${{ inner: [{ message: 'Enter at least 8 characters.' }, { message: 'Enter a number.' }] }}></zrt-form-error>
    `,
    'One of two': () => html`<zrt-form-error index="0" count="2" .error=${error}></zrt-form-error>`,
    'Announced by screen readers at once': () =>
      html`<zrt-form-error alert .error=${error}></zrt-form-error>`,
    'Without a message': () => html`<zrt-form-error></zrt-form-error>`,
  },
};
