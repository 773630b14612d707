/*
 * Places the roving behavior in the shared list, whose six options would otherwise each be a tab
 * stop.
 */
import '@vandrel/zarnet/keyboard-roving-tabindex';
import { html } from 'lit';
import type { Page } from '../page';
import { pickList } from './zrt-keyboard-navigation';

export const page: Page = {
  states: {
    'One tab stop': () =>
      pickList(
        html`<zrt-keyboard-roving-tabindex hidden selector="[role=option]"></zrt-keyboard-roving-tabindex>`,
      ),
  },
};
