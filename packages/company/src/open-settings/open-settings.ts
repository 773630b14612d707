import { openApp } from '@vandrel/framework/global-state';
import { isStaff } from '@vandrel/framework/runtime-config';

/** The firm's staff have one of their own. */
export const settingsAppId = (): string => (isStaff() ? 'COMPANY_HTML_INT' : 'COMPANY_HTML');

/** Company settings at one of their tabs. */
export const openSettings = (tab: string) => openApp(settingsAppId(), { tab });
