/*
 * Draws a status for each entry of a table, and one with a glyph before its text.
 */
import '@vandrel/zarnet/status';
import { html } from 'lit';
import { glyph } from '../glyph';
import type { Page } from '../page';

/**
 * The keys are the visible texts and must differ, even where two samples would share a variant.
 */
const states = {
  Draft: '',
  Ready: 'affirmative',
  'Missing punch': 'warning',
  'Check withholding': 'danger',
  Scheduled: 'informational',
};

export const page: Page = {
  states: {
    Variants: () =>
      html`${Object.entries(states).map(([text, variant]) => html`<zrt-status data-variant=${variant}>${text}</zrt-status>`)}`,
    'With a glyph': () => html`
      <zrt-status data-variant="warning">
        ${glyph('notification-exclamation-triangle', 'start')} Missing punch
      </zrt-status>
    `,
  },
};
