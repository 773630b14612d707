import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';

interface NoAccessProps {
  /** Text keys, or the texts themselves. */
  title?: string;
  text?: string;
}

/**
 * Shown if the page itself knows that the user has no access. If a service refuses access,
 * `QelLoad` shows that.
 */
export const NoAccess = ({
  title = 'qel.core.error.notAllowed',
  text = 'qel.core.error.notAllowedText',
}: NoAccessProps) => <QelEmptyStateMessage icon="lock-locked" title={title} description={text} />;
