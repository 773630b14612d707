import { createContext, useContext } from 'react';
import type { IntegratedApplication } from '../records/applications';
import type { ApplicationsController } from './applications-controller';
import type { Permissions } from './applications-service';

/** What stage and drawer share with what they draw. */
interface IntegratedApps {
  intAppsPermissions: Permissions;
  applications: ApplicationsController;
  openPartner(application: IntegratedApplication): void;
}

export const IntegratedAppsContext = createContext<IntegratedApps | undefined>(undefined);
export const useIntegratedApps = (): IntegratedApps => useContext(IntegratedAppsContext)!;
