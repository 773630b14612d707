import { useController } from '@vandrel/framework/controller';
import { type ReactNode, useMemo, useState } from 'react';
import type { IntegratedApplication } from '../records/applications';
import { IntegratedAppsContext } from './applications-context';
import { ApplicationsController, type ApplicationsOptions, announceChange } from './applications-controller';
import type { CompanyAccess } from './applications-service';
import { IntegratedApplicationsDialogV2 } from './partner-dialog';

interface ProviderProps extends ApplicationsOptions, CompanyAccess {
  children: ReactNode;
}

/** The applications of a company for all that is drawn in it, with the page of the one that was pressed. */
export function IntegratedAppsContextProvider({ intAppsPermissions, currentDisplayId, children, ...options }: ProviderProps) {
  const applications = useController(() => new ApplicationsController(options));
  const [selectedApp, openPartner] = useState<IntegratedApplication>();
  const shared = useMemo(() => ({ intAppsPermissions, applications, openPartner }), [intAppsPermissions, applications]);
  const close = (shouldReloadOnClose: boolean) => {
    openPartner(undefined);
    if (shouldReloadOnClose) announceChange();
  };
  return (
    <IntegratedAppsContext value={shared}>
      {children}
      {selectedApp && <IntegratedApplicationsDialogV2 selectedApp={selectedApp} currentDisplayId={currentDisplayId} onClose={close} />}
    </IntegratedAppsContext>
  );
}
