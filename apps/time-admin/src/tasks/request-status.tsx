import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { statusDisplayOf } from '@vandrel/time/time-off-status';

/** The service may know further ones. */
export function RequestStatus({ status }: { status: string | undefined }) {
  const { look = 'WAITING', text = status } = statusDisplayOf(status) ?? {};
  return <QelStatusIndicator statusType={look} text={text} />;
}
