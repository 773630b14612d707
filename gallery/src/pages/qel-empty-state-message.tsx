/*
 * Shows the message for an empty page, once for a search without results and once for a list that
 * has nothing yet. The second passes a button as its child, which offers the next step; the first
 * has only texts.
 */
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'Nothing found': () => (
      <QelEmptyStateMessage
        icon="no-search-results"
        title="No documents match"
        description="Try fewer or other words."
      />
    ),
    'With a button': () => (
      <QelEmptyStateMessage
        icon="ico_document_list"
        title="No documents yet"
        description="Nothing you add is shared until you say so."
      >
        <QelButton kind="primary" text="Add document" />
      </QelEmptyStateMessage>
    ),
  },
};
