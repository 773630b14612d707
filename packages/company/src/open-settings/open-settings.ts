import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { isStaff } from '@vandrel/framework/runtime-config';

/** The firm's staff have one of their own. */
export const settingsApp = (): string => (isStaff() ? 'COMPANY_HTML_INT' : 'COMPANY_HTML');

/** Company settings at one of their tabs. It rejects when the user stays with unsaved work. */
export const openSettings = (tab: string): Promise<unknown> => inject(GlobalStateService).setState({ app: settingsApp() }, { tab });
