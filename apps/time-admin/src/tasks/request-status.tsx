import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { statusDisplayOf } from '@vandrel/time/time-off-status';

/**
 * Shows the status of a request. A status that this page doesn't know is shown as the service sends
 * it.
 */
export function RequestStatus({ status }: { status: string | undefined }) {
  const { look = 'WAITING', text = status } = statusDisplayOf(status) ?? {};
  return <QelStatusIndicator statusType={look} text={text} />;
}
