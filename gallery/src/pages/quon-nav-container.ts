/*
 * Shows navigation cards in two states, one on its own and three as entries of a list. A single
 * template function builds them, so they differ only in glyph, texts and role.
 */
import '@vandrel/quon/nav-container';
import { html } from 'lit';
import type { Page } from '../page';

/**
 * The role falls back to link. Inside the group with role list the callers pass listitem, which
 * replaces the link role instead of adding to it.
 */
const card = (glyph: string, caption: string, description: string, role = 'link') => html`
  <quon-nav-container role=${role} class="zrt-flex">
    <svg slot="start" zrt-icon aria-hidden="true"><use href="#${glyph}"></use></svg>
    <span slot="caption">${caption}</span>
    <span slot="description">${description}</span>
  </quon-nav-container>
`;

export const page: Page = {
  states: {
    Alone: () =>
      card(
        'quon-i-building-bank-01',
        'Loans and distributions',
        'See who has taken money out of the plan.',
      ),
    'In a list': () => html`
      <div role="list" class="quon-nav-container-group zrt-flex">
        ${card('quon-i-people-people-01', 'People', 'Who works here, and since when.', 'listitem')}
        ${card('quon-i-time-calendar-01', 'Time off', 'Requests that need your approval.', 'listitem')}
        ${card('quon-i-document-note-01', 'Documents', 'What people have to sign.', 'listitem')}
      </div>
    `,
  },
};
