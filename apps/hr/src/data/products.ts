import type { ClientSelectionItem } from '@vandrel/framework/global-state';

export const hasProduct = (company: ClientSelectionItem, code: string): boolean =>
  Object.hasOwn(company.getClientPlatformGroup().products ?? {}, code);
