import '@vandrel/zarnet/button';
import '@vandrel/zarnet/focus-context';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'The Tab key goes round inside': () => html`
      <zrt-focus-context trap><zrt-button>First</zrt-button><zrt-button>Second</zrt-button><zrt-button>Last</zrt-button></zrt-focus-context>
    `,
  },
};
