import { openSettings } from '@vandrel/company/open-settings';
import { logAndSwallow } from '@vandrel/framework/errors';

/** Company settings, at the tab that leads to a page of the tax center or takes its place. */
export const toSettings = (tab: 'taxcenter' | 'taxes' | 'profile'): void =>
  void openSettings(tab).catch(logAndSwallow('The user stays with the taxes.'));
