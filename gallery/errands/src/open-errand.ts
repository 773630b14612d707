import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import type { Errand } from './remote';

/** Without one, a new one. */
export const openErrand = (errand?: Errand) =>
  void inject(DrawerManager).openDrawer('vandrel.app.errands.drawer.errand', 'appDrawer', { errand });
