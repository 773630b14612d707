import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import type { TimeAccount } from '@vandrel/time/account';

export interface AvailabilityContext {
  account: TimeAccount;
}

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.shared.drawers.EmployeeAvailabilityDrawer': AvailabilityContext;
  }
}

export const openAvailability = (account: TimeAccount): void =>
  void inject(DrawerManager).openDrawer('vandrel.app.time.shared.drawers.EmployeeAvailabilityDrawer', 'appDrawer', { account });
