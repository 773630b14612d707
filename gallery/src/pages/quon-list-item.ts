/*
 * Turns a map of trainings into list items and shows them in a card and without one. The items
 * have the role listitem, so each state wraps them in an element with the role list.
 */
import '@vandrel/quon/list-item';
import '@vandrel/quon/status';
import '@vandrel/zarnet/button';
import { html } from 'lit';
import { glyph } from '../glyph';
import type { Page } from '../page';

const trainings = {
  'Food safety': 'Due December 30',
  'First aid': 'Due January 15',
  'Handling cash': 'Due February 1',
};

/**
 * The card passes a class for its rows, the other state leaves it empty. The first training, Food
 * safety, also gets the status due soon.
 */
const rows = (className = '') =>
  Object.entries(trainings).map(
    ([name, due], index) => html`
      <quon-list-item role="listitem" class=${className}>
        ${glyph('document-note', 'start')}
        <span slot="caption">${name} ${index === 0 ? html`<quon-status data-variant="warning">due soon</quon-status>` : ''}</span>
        <span slot="description">${due}</span>
        <zrt-button slot="end" data-variant="tertiary">Start</zrt-button>
      </quon-list-item>
    `,
  );

export const page: Page = {
  states: {
    'In a card': () => html`
      <div class="zrt-container zrt-flex">
        <h3 class="zrt-container-content">Trainings</h3>
        <div role="list">${rows('zrt-container-content')}</div>
      </div>
    `,
    'Without a card': () =>
      html`<div role="list" class="zrt-layout-flexbox zrt-vertical zrt-flex">${rows()}</div>`,
  },
};
