import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { Packages } from './packages';

export const PackagesTab = () => (
  <Packages onEdit={(about) => inject(DrawerManager).openDrawer('vandrel.app.company.drawers.packages.edit', 'appDrawer', about)} />
);
