import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import { Packages } from './packages';
import type { PackagesContext } from './packages-controller';

/** The packages for whoever comes from a payroll. */
export const PackagesDrawer = observer(function PackagesDrawer() {
  const drawer = useController(() => new DrawerBase<PackagesContext>());
  const { context } = drawer;
  return (
    <DrawerFrame title={useText<Key>()('company.packages.title')}>
      {context && <Packages context={context} onEdit={(about) => drawer.open('vandrel.app.company.drawers.packages.edit', about)} />}
    </DrawerFrame>
  );
});
