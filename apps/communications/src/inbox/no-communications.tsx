import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import type { Key } from '../texts/en';

export const NoCommunications = ({ title, description }: { title: Key; description?: Key }) => (
  <QelEmptyStateMessage
    icon="quon-g-app-glyph-messages"
    title={title}
    description={description}
    autoId="vandrel.app.communications.empty.state.view"
    titleId="empty-comm-list-title"
  />
);
