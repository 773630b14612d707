import { isAppAvailable } from '@vandrel/framework/global-state';
import { addQuickSwitchItems } from '@vandrel/framework/kit/quick-switch';
import { personDrawers } from '../drawers/drawers';

/** What other areas know of a person. The heads of these drawers lead from one to another, and to the person’s record. */
export const quickSwitchItemIds = { availability: 'SCHEDULEAVAILABILITY', documents: 'DOCUMENTS' } as const;

addQuickSwitchItems(
  {
    id: quickSwitchItemIds.availability,
    text: 'people.availability',
    drawerId: 'vandrel.app.time.admin.drawers.AdminScheduleDrawers.AdminScheduleAvailabilityDrawer',
    // It has to be told what the person is called.
    isAllowed: () => false,
  },
  // It offers its other views itself, to those who may see them.
  { id: 'OVERVIEW', text: 'people.view.overview', drawerId: personDrawers.overview },
  {
    id: quickSwitchItemIds.documents,
    text: 'people.documents',
    drawerId: 'vandrel.app.docmanagement.drawers.peopleDocumentsListDrawer',
    isAllowed: () => isAppAvailable('COMPANY_DOCS'),
  },
);
