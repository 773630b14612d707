/*
 * Builds a timeline from a map of days, one group per day in the order of the keys. December 16
 * has an empty list, so its group gets a caption and no paragraphs.
 */
import '@vandrel/quon/activity-group';
import '@vandrel/quon/activity-timeline';
import { html } from 'lit';
import type { Page } from '../page';

const days = {
  'December 14': ['Nora Okafor added two payees.', 'Nora Okafor submitted the payroll.'],
  'December 16': [],
  'December 30': ['24 people were paid.'],
};

export const page: Page = {
  states: {
    'Several days': () => html`
      <quon-activity-timeline class="zrt-flex">
        ${Object.entries(days).map(
          ([day, activities]) => html`
            <quon-activity-group><h3 slot="caption">${day}</h3>${activities.map((text) => html`<p>${text}</p>`)}</quon-activity-group>
          `,
        )}
      </quon-activity-timeline>
    `,
  },
};
