import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import type { Task } from './remote';

/** Without one, a new one. */
export const openTask = (task?: Task) => void inject(DrawerManager).openDrawer('vandrel.app.tasks.drawer.task', 'appDrawer', { task });
