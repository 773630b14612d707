import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { SecurityInfo } from './support-info';

const goToTop = () =>
  document.querySelector('.qel-security-info-content')?.scrollTo({ top: 0, left: 0 });

export function SecurityInformationDrawer() {
  return (
    <DrawerFrame
      title="help.security.title"
      actions={<QelButton kind="tertiary" text="help.toTop" onClick={goToTop} />}
    >
      <SecurityInfo />
    </DrawerFrame>
  );
}
