import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import type { Refusal } from '../data/people-service';

interface RefusedProps {
  refusal: Refusal;
  /** What the user may not see, as keys or ready texts. */
  title?: string;
  text?: string;
}

/** In place of what somebody may not see, or of somebody who has gone meanwhile. */
export const Refused = ({ refusal, title = 'people.closed.title', text = 'people.closed.text' }: RefusedProps) =>
  refusal === 'closed' ? (
    <QelEmptyStateMessage icon="lock-locked" title={title} description={text} />
  ) : (
    <QelEmptyStateMessage icon="search_people" title="people.gone.title" description="people.gone.text" />
  );
