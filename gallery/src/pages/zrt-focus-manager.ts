/*
 * Lets each button remove itself when clicked, so that the surrounding manager has a focus to
 * move.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/focus-manager';
import { html } from 'lit';
import type { Page } from '../page';

/**
 * Uses currentTarget so that the whole button goes, even if the click landed on something inside
 * it.
 */
const remove = ({ currentTarget }: Event) => (currentTarget as Element).remove();

export const page: Page = {
  states: {
    'When a button is removed, the focus moves to the next one': () => html`
      <zrt-focus-manager>
        ${['Ann Lee', 'Ben Cho', 'Cid Roy', 'Dee Fox'].map((name) => html`<zrt-button @click=${remove}>Remove ${name}</zrt-button>`)}
      </zrt-focus-manager>
    `,
  },
};
