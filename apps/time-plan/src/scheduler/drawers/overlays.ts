import { openDrawer } from '@vandrel/framework/drawers';
import { DeleteConfirmMessage } from '@vandrel/framework/messages';
import { agreed } from '@vandrel/framework/notifications';
import { withShiftInHeader } from '../../shifts/which-shift';
import type { Key } from '../texts/en';
import type { CapacityShiftDrawerContext, PeopleShiftDrawerContext } from './shift-contexts';

export const openShiftDrawer = (context: PeopleShiftDrawerContext) =>
  openDrawer('ADD_EDIT_PEOPLE_SCHEDULE', context);
export const openNeedDrawer = (context: CapacityShiftDrawerContext) =>
  openDrawer('ADD_EDIT_CAPACITY_SCHEDULE', context);

/** Asks the user to confirm a deletion. `which` names the shift, if it isn't open in a drawer. */
export function agreesToDelete(
  what: 'one' | 'need' | 'all' | 'allNeeds',
  which?: string,
): Promise<boolean> {
  const question = new DeleteConfirmMessage(
    'deleteSchedulerShift',
    `vandrel.app.time.admin.scheduler.delete.${what}` satisfies Key,
  );
  return agreed(which ? withShiftInHeader(question, which) : question);
}
