import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { meaningOf } from '@vandrel/time/time-off-status';

/** The service may know further ones. */
export function RequestStatus({ status }: { status: string | undefined }) {
  const { look = 'WAITING', text = status } = meaningOf(status) ?? {};
  return <QelStatusIndicator statusType={look} text={text} />;
}
