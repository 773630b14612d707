/*
 * Shows the status variants side by side.
 */
import '@vandrel/quon/status';
import { html } from 'lit';
import type { Page } from '../page';

/**
 * The key is the visible text and the value the variant, so two texts could share a variant.
 */
const states = {
  completed: 'affirmative',
  'missing punch': 'warning',
  'action needed': 'danger',
  scheduled: 'informational',
  'not started': 'neutral',
};

export const page: Page = {
  states: {
    Variants: () =>
      html`${Object.entries(states).map(([text, variant]) => html`<quon-status data-variant=${variant}>${text}</quon-status>`)}`,
  },
};
