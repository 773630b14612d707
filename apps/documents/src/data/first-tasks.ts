import { isAppAvailable, openApp } from '@vandrel/framework/global-state';

const app = 'ONBOARDING';

/** Whether the user has such a page, where what new hires have to sign is found. */
export const hasFirstTasks = (): boolean => isAppAvailable(app);
export const openFirstTasks = () => openApp(app);
