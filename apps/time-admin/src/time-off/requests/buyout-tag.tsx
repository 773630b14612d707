import { useText } from '@vandrel/framework/locale';
import { ZrtTag } from '@vandrel/zarnet/react/tag';
import type { Key } from '../texts/en';

/** Hours that are paid for: nobody is away. */
export function BuyoutTag() {
  const text = useText<Key>();
  return <ZrtTag>{text('vandrel.app.time.admin.timeOff.buyout')}</ZrtTag>;
}
