import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { meaningOf } from '@vandrel/time/time-off-status';
import { ZrtTag } from '@vandrel/zarnet/react/tag';
import type { Key } from './texts/en';

/** The service may know further ones. */
export function RequestStatus({ status }: { status: string }) {
  const { look = 'WAITING', text = status } = meaningOf(status) ?? {};
  return <QelStatusIndicator statusType={look} text={text} />;
}

/** Hours that are paid for: nobody is away. */
export function BuyoutTag() {
  const text = useText<Key>();
  return <ZrtTag>{text('vandrel.app.time.admin.timeOff.buyout')}</ZrtTag>;
}
