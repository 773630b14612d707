/*
 * Derives a notification state from each entry of a table of variants and glyph names, then adds
 * one that has only a message. The table's key serves as state title, as data-variant and as part
 * of the element's id.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/dismiss-behavior';
import '@vandrel/zarnet/notification';
import { html } from 'lit';
import { glyph } from '../glyph';
import type { Page } from '../page';

/**
 * A new key here adds a state without further changes.
 */
const glyphs = {
  neutral: 'notification-info',
  info: 'notification-info',
  success: 'notification-checked',
  warning: 'notification-exclamation-triangle',
  danger: 'notification-exclamation-circle',
};

/**
 * The key danger gives the title Danger and the id gallery-danger. The button names that id in
 * aria-controls, so the two must change together.
 */
export const page: Page = {
  states: {
    ...Object.fromEntries(
      Object.entries(glyphs).map(([variant, name]) => [
        variant[0]!.toUpperCase() + variant.slice(1),
        () => html`
          <zrt-notification class="zrt-flex" id="gallery-${variant}" data-variant=${variant}>
            ${glyph(name, 'top-start')}
            <h3 slot="caption">Two payees need attention</h3>
            <span slot="description">Add the missing punches before you submit the payroll.</span>
            <zrt-button slot="top-end" data-variant="compact-nobg" aria-controls="gallery-${variant}"><zrt-dismiss-behavior></zrt-dismiss-behavior></zrt-button>
          </zrt-notification>
        `,
      ]),
    ),
    'Only a message': () =>
      html`<zrt-notification data-variant="info"><span slot="description">The report is in the queue.</span></zrt-notification>`,
  },
};
