import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { Packages } from './packages';
import type { PackagesContext } from './packages-controller';

const context: PackagesContext = { dimension31: 'COMPANY_SETTINGS_PAYROLL' };

export const PackagesTab = () => (
  <Packages
    context={context}
    onEdit={(about) => inject(DrawerManager).openDrawer('vandrel.app.company.drawers.packages.edit', 'appDrawer', about)}
  />
);
