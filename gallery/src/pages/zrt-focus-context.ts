/*
 * Starts with the trap on and lets the last button switch it off.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/focus-context';
import { html } from 'lit';
import type { Page } from '../page';

const release = ({ target }: Event) => {
  // Clears the property on the closest context around the clicked element, so the button has to
  // stay inside one.
  (target as Element).closest('zrt-focus-context')!.trap = false;
};

export const page: Page = {
  states: {
    'The Tab key stays inside': () => html`
      <zrt-focus-context trap><zrt-button>First</zrt-button><zrt-button>Second</zrt-button><zrt-button @click=${release}>Let go</zrt-button></zrt-focus-context>
    `,
  },
};
