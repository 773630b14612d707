import { inject } from '@vandrel/framework/injector';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';
import type { Refusal } from '../data/people-service';

interface RefusedProps {
  refusal: Refusal;
  /** What the user may not see, as keys or ready texts. */
  title?: string;
  text?: string;
}

/** In place of what somebody may not see, or of somebody who has gone meanwhile. */
export const Refused = ({
  refusal,
  title = 'people.closed.title',
  text = inject(RuntimeConfigService).isInternalUser() ? 'people.closed.toStaff' : 'people.closed.text',
}: RefusedProps) => {
  if (refusal === 'closed') return <QelEmptyStateMessage icon="lock-locked" title={title} description={text} />;
  return <QelEmptyStateMessage icon="search_people" title={`people.${refusal}.title`} description={`people.${refusal}.text`} />;
};
