import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { DeleteConfirmMessage } from '@vandrel/framework/messages';
import { agreed } from '@vandrel/framework/notifications';
import type { Key } from '../texts/en';
import type { CapacityShiftDrawerContext, PeopleShiftDrawerContext } from './shift-contexts';

export const openShiftDrawer = (context: PeopleShiftDrawerContext) =>
  void inject(DrawerManager).openDrawer('ADD_EDIT_PEOPLE_SCHEDULE', 'appDrawer', context);
export const openNeedDrawer = (context: CapacityShiftDrawerContext) =>
  void inject(DrawerManager).openDrawer('ADD_EDIT_CAPACITY_SCHEDULE', 'appDrawer', context);

/** Asks before something is taken off the plan. */
export const agreesToDelete = (what: 'one' | 'need' | 'all' | 'allNeeds'): Promise<boolean> =>
  agreed(new DeleteConfirmMessage('deleteSchedulerShift', `vandrel.app.time.admin.scheduler.delete.${what}` satisfies Key));
