/*
 * Shows switches off and on, enabled and disabled. The last state sets aria-disabled instead of
 * disabled, which by its title keeps the switch in the tab order.
 */
import '@vandrel/zarnet/switch';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'Off and on': () =>
      html`<zrt-switch>Text messages</zrt-switch><zrt-switch checked>Text messages</zrt-switch>`,
    Disabled: () =>
      html`<zrt-switch disabled>Text messages</zrt-switch><zrt-switch disabled checked>Text messages</zrt-switch>`,
    'Unavailable, but in the tab order': () =>
      html`<zrt-switch checked aria-disabled="true">Text messages</zrt-switch>`,
  },
};
