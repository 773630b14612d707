/*
 * Shows a busy indicator on its own, inside a button that switches it, and with a skeletal loader
 * in place of its usual sign.
 */
import '@vandrel/zarnet/busy-indicator';
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/skeletal-loader';
import { html } from 'lit';
import type { Page } from '../page';

const texts = html`<span slot="busy">Saving</span><span slot="done">Saved</span>`;
/**
 * Looks inside the pressed button, so the indicator has to stay nested in it. The first press sets
 * busy, the next removes it.
 */
const toggle = ({ currentTarget }: Event) =>
  (currentTarget as Element).querySelector('zrt-busy-indicator')!.toggleAttribute('busy');

export const page: Page = {
  states: {
    Busy: () => html`<zrt-busy-indicator busy></zrt-busy-indicator>`,
    'In a button that starts and ends it': () => html`
      <zrt-button data-variant="primary" @click=${toggle}><zrt-busy-indicator>${texts}</zrt-busy-indicator>Save</zrt-button>
    `,
    'With a loader': () => html`
      <zrt-busy-indicator busy class="zrt-flex"><zrt-skeletal-loader slot="indicator"></zrt-skeletal-loader></zrt-busy-indicator>
    `,
  },
};
