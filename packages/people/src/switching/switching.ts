import { isAppAvailable } from '@vandrel/framework/global-state';
import { addQuickSwitchItems } from '@vandrel/framework/kit/quick-switch';
import { personDrawers } from '../drawers/drawers';

/**
 * The drawers of other areas that show data about a person. A menu in their headers switches
 * between them and the person's record.
 */
export const quickSwitchItemIds = {
  availability: 'SCHEDULEAVAILABILITY',
  documents: 'DOCUMENTS',
} as const;

addQuickSwitchItems(
  {
    id: quickSwitchItemIds.availability,
    text: 'people.availability',
    drawerId: 'vandrel.app.time.admin.drawers.AdminScheduleDrawers.AdminScheduleAvailabilityDrawer',
    // The drawer needs the person's name, which the menu doesn't pass.
    isAllowed: () => false,
  },
  // The record has its own links to its other views, for the users who may see them.
  { id: 'OVERVIEW', text: 'people.view.overview', drawerId: personDrawers.overview },
  {
    id: quickSwitchItemIds.documents,
    text: 'people.documents',
    drawerId: 'vandrel.app.docmanagement.drawers.peopleDocumentsListDrawer',
    isAllowed: () => isAppAvailable('COMPANY_DOCS'),
  },
);
