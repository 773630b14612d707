import { openDrawer } from '@vandrel/framework/drawers';
import { Packages } from './packages';
import type { PackagesDrawerContext } from './packages-controller';

const context: PackagesDrawerContext = { dimension31: 'COMPANY_SETTINGS_PAYROLL' };

export const PackagesTab = () => (
  <Packages
    context={context}
    onEdit={(about) => openDrawer('vandrel.app.company.drawers.packages.edit', about)}
  />
);
