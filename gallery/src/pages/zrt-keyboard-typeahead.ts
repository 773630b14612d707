/*
 * Tries typeahead on the shared list, where "Regular" and "Reimbursement" both start with "Re" and
 * need a third letter.
 */
import '@vandrel/zarnet/keyboard-typeahead';
import { html } from 'lit';
import type { Page } from '../page';
import { pickList } from './zrt-keyboard-navigation';

export const page: Page = {
  states: {
    'Typing moves to an option': () =>
      pickList(
        html`<zrt-keyboard-typeahead hidden selector="[role=option]"></zrt-keyboard-typeahead>`,
      ),
  },
};
