import { analytics } from '@vandrel/framework/analytics';
import { type StatusType, statusTypes } from '@vandrel/time/codes';

interface Opened {
  /** The screen that opened the drawer, such as "Dashboard". */
  location: string;
  status: StatusType | undefined;
}

const about = ({ location, status }: Opened) => ({
  where: `${location}: Work Details Drawer`,
  status: Object.entries(statusTypes).find(([, value]) => value === status)?.[0],
});
const edit = 'Edit Work Details Click --> Save Edits Click';

export const pickerAnalytics = analytics(
  { category: 'Time & Attendance', area: 'Punch Tile' },
  {
    saveAndClose: (opened: Opened) => ({ action: 'Work Details Drawer: Save', ...about(opened) }),
    cancelAndClose: (opened: Opened) => ({
      action: 'Work Details Drawer: Cancel',
      ...about(opened),
    }),
    /** This measurement starts where the drawer is opened. */
    edited: (opened: Opened) => ({
      stop: edit,
      label: edit,
      variable: 'User Workflow',
      ...about(opened),
    }),
  },
);
