/*
 * Attaches a small mark to another element: the mark goes into the indication slot and the element
 * it belongs to is the plain content. One state puts a count on a button, the other a status on an
 * avatar.
 */
import '@vandrel/zarnet/avatar';
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/indication-group';
import '@vandrel/zarnet/status-indication';
import '@vandrel/zarnet/tag';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'A count': () => html`
      <zrt-indication-group><zrt-tag slot="indication" data-variant="teal">3</zrt-tag><zrt-button>Messages</zrt-button></zrt-indication-group>
    `,
    'A state': () => html`
      <zrt-indication-group>
        <zrt-status-indication slot="indication" variant="success"></zrt-status-indication>
        <zrt-avatar><span class="fallback">MA</span></zrt-avatar>
      </zrt-indication-group>
    `,
  },
};
