/*
 * Wraps a single paragraph in the element, with no attributes or handlers.
 */
import '@vandrel/zarnet/clone-fix';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'Around a text': () => html`<zrt-clone-fix><p>No one sees the wrapper.</p></zrt-clone-fix>`,
  },
};
