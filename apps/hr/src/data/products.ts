import type { ClientSelectionItem } from '@vandrel/framework/global-state';

export const hasProduct = (company: ClientSelectionItem, code: string): boolean =>
  Object.hasOwn(company.getClientPlatformGroup().products ?? {}, code);

/** True if the company has the application, even if the user may not open it. */
export const hasApplication = (company: ClientSelectionItem, app: string): boolean =>
  company
    .getClientPlatformGroup()
    .clientPlatforms.some(({ applicationInfoInstances = [] }) =>
      applicationInfoInstances.some(({ id }) => id === app),
    );
