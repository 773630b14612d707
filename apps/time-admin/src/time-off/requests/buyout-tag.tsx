import { useText } from '@vandrel/framework/locale';
import { ZrtTag } from '@vandrel/zarnet/react/tag';
import type { Key } from '../texts/en';

/** Marks hours that are paid out. The employee isn't away then. */
export function BuyoutTag() {
  const text = useText<Key>();
  return <ZrtTag>{text('vandrel.app.time.admin.timeOff.buyout')}</ZrtTag>;
}
