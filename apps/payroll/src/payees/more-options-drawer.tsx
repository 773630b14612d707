import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { useText } from '@vandrel/framework/locale';
import { MoreOptions } from './more-options';
import type { Key } from './texts/en';

export function MoreOptionsDrawer() {
  return (
    <DrawerFrame title={useText<Key>()('payroll.payees.more')}>
      <MoreOptions />
    </DrawerFrame>
  );
}
