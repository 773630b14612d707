import { openDrawer } from '@vandrel/framework/drawers';
import type { TimeAccount } from '@vandrel/time/account';

export interface AvailabilityDrawerContext {
  account: TimeAccount;
}

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.shared.drawers.EmployeeAvailabilityDrawer': AvailabilityDrawerContext;
  }
}

export const openAvailability = (account: TimeAccount): void =>
  openDrawer('vandrel.app.time.shared.drawers.EmployeeAvailabilityDrawer', { account });
