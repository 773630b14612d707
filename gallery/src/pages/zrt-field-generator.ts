/*
 * Hands an array of field descriptions to the generator as a property, because an attribute could
 * only carry text.
 */
import '@vandrel/zarnet/field-generator';
import { html } from 'lit';
import type { Page } from '../page';

const fields = [
  { name: 'name', label: 'Name', required: true },
  { name: 'start', label: 'First day', type: 'date', value: '2025-12-07' },
];

export const page: Page = {
  states: {
    'Two fields': () =>
      html`<zrt-field-generator class="zrt-flex" .fields=${fields}></zrt-field-generator>`,
  },
};
