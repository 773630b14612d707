import { useController } from '@vandrel/framework/controller';
import { createContext, type ReactNode, useContext, useMemo, useState } from 'react';
import type { IntegratedApplication } from '../records/applications';
import {
  ApplicationsController,
  type ApplicationsOptions,
  announceChange,
} from './applications-controller';
import { IntegratedApplicationsDialogV2 } from './partner-dialog';

interface IntegratedApps {
  applications: ApplicationsController;
  openPartner(application: IntegratedApplication): void;
}
const IntegratedAppsContext = createContext<IntegratedApps | undefined>(undefined);
export const useIntegratedApps = (): IntegratedApps => useContext(IntegratedAppsContext)!;

interface ProviderProps extends ApplicationsOptions {
  currentDisplayId: string;
  children: ReactNode;
}

/**
 * Provides the applications of a company to its children, and shows the page of the application
 * that the user opens.
 */
export function IntegratedAppsContextProvider({
  currentDisplayId,
  children,
  ...options
}: ProviderProps) {
  const applications = useController(() => new ApplicationsController(options));
  const [selectedApp, openPartner] = useState<IntegratedApplication>();
  const shared = useMemo(() => ({ applications, openPartner }), [applications]);
  const close = (shouldReloadOnClose: boolean) => {
    openPartner(undefined);
    if (shouldReloadOnClose) announceChange();
  };
  return (
    <IntegratedAppsContext value={shared}>
      {children}
      {selectedApp && (
        <IntegratedApplicationsDialogV2
          selectedApp={selectedApp}
          currentDisplayId={currentDisplayId}
          onClose={close}
        />
      )}
    </IntegratedAppsContext>
  );
}
