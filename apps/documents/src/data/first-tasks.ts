import { isAppAvailable, openApp } from '@vandrel/framework/global-state';

const app = 'ONBOARDING';

/**
 * True if the user has the page with the tasks of new employees, where they sign their first
 * documents.
 */
export const hasFirstTasks = (): boolean => isAppAvailable(app);
export const openFirstTasks = () => openApp(app);
