import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { useText } from '@vandrel/framework/locale';
import type { Key } from '../texts/en';
import { SecurityInfo } from './support-info';

const goToTop = () => document.querySelector('.qel-security-info-content')?.scrollTo({ top: 0, left: 0 });

/** The same for the phone, where there is no room for it beside anything else. */
export function SecurityInformationDrawer() {
  const text = useText<Key>();
  return (
    <DrawerFrame title={text('help.security.title')} actions={<QelButton kind="tertiary" text={text('help.toTop')} onClick={goToTop} />}>
      <SecurityInfo />
    </DrawerFrame>
  );
}
