/*
 * Renders three questions as a list of items to drag. Ids tie the parts together: aria-controls on
 * each handle names its own item, and drop-targets names the list around them, so an id and its
 * references have to change together.
 */
import '@vandrel/quon/drag-item';
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/dnd-behavior';
import { html } from 'lit';
import type { Page } from '../page';

const questions = {
  'When can you start?': 'A date',
  'Do you have a driver’s license?': 'Yes or no',
  'Tell us about yourself': 'A text',
};

/**
 * At index 0 the item gets an extra element for the dragged slot, which reads Question 1. The
 * others get an empty string there.
 */
const item = (text: string, kind: string, index: number) => html`
  <quon-drag-item id="question-${index}" role="listitem">
    <zrt-button slot="drag-handle" data-variant="compact-nobg" aria-controls="question-${index}">
      <zrt-dnd-behavior drop-targets="questions"></zrt-dnd-behavior>
    </zrt-button>
    ${text}
    ${index === 0 ? html`<strong slot="dragged">Question ${index + 1}</strong>` : ''}
    <span slot="item-summary">${kind}</span>
    <zrt-button slot="end" data-variant="tertiary">Edit</zrt-button>
  </quon-drag-item>
`;

export const page: Page = {
  states: {
    'Questions to sort': () => html`
      <div id="questions" role="list" aria-label="Questions" aria-dropeffect="move" class="zrt-layout-flexbox zrt-vertical zrt-flex">
        ${Object.entries(questions).map(([text, kind], index) => item(text, kind, index))}
      </div>
    `,
  },
};
