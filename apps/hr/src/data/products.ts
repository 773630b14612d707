import type { ClientSelectionItem } from '@vandrel/framework/global-state';

export const hasProduct = (company: ClientSelectionItem, code: string): boolean =>
  Object.hasOwn(company.getClientPlatformGroup().products ?? {}, code);

/** Whether it has been given to the company, whoever of its users may open it. */
export const hasApplication = (company: ClientSelectionItem, app: string): boolean =>
  company
    .getClientPlatformGroup()
    .clientPlatforms.some(({ applicationInfoInstances = [] }) => applicationInfoInstances.some(({ id }) => id === app));
