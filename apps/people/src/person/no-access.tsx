import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';

interface NoAccessProps {
  /** Keys or ready texts. */
  title?: string;
  text?: string;
}

/** In place of what the page knows to be closed to the user. What a service refuses, `QelLoad` says by itself. */
export const NoAccess = ({ title = 'qel.core.error.notAllowed', text = 'qel.core.error.notAllowedText' }: NoAccessProps) => (
  <QelEmptyStateMessage icon="lock-locked" title={title} description={text} />
);
