/*
 * Shows an activity group with two activities, with none, and with a glyph in the start slot.
 * Captions and descriptions are placed by slot, while the activities are plain paragraphs without
 * one. The element's module is imported for its side effect alone.
 */
import '@vandrel/quon/activity-group';
import { html } from 'lit';
import { glyph } from '../glyph';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'With activities': () => html`
      <quon-activity-group class="zrt-flex">
        <h3 slot="caption">December 14</h3>
        <span slot="description">Payroll</span>
        <p>Nora Okafor added two payees.</p>
        <p>Nora Okafor submitted the payroll.</p>
      </quon-activity-group>
    `,
    'Without activities': () =>
      html`<quon-activity-group class="zrt-flex"><h3 slot="caption">December 15</h3></quon-activity-group>`,
    'A glyph in place of the dot': () => html`
      <quon-activity-group class="zrt-flex">
        ${glyph('notification-checked', 'start')}
        <h3 slot="caption">December 30</h3>
        <p>24 people were paid.</p>
      </quon-activity-group>
    `,
  },
};
