import { openApp } from '@vandrel/framework/global-state';
import { isStaff } from '@vandrel/framework/runtime-config';

/**
 * Returns the id of the application with the company settings. The firm's staff have their own one.
 */
export const settingsAppId = (): string => (isStaff() ? 'COMPANY_HTML_INT' : 'COMPANY_HTML');

export const openSettings = (tab: string) => openApp(settingsAppId(), { tab });
