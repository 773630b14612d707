/*
 * Tries the navigator on the shared list, where every option starts with tabindex 0 before a
 * behavior acts.
 */
import '@vandrel/zarnet/keyboard-navigator';
import { html } from 'lit';
import type { Page } from '../page';
import { pickList } from './zrt-keyboard-navigation';

export const page: Page = {
  states: {
    'Arrows, one tab stop and typing': () =>
      pickList(
        html`<zrt-keyboard-navigator hidden selector="[role=option]"></zrt-keyboard-navigator>`,
      ),
  },
};
