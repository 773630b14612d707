import type { LeaveCause } from '@vandrel/framework/drawer-base';
import { at, controlOf, counted, hiringEvents, tag } from '../analytics/rule';

const since = '20211227';
const templates = `${at.fromHrPreferences}: Hiring Pipeline Templates`;

/** What is done with the drawer of preferences. */
export const preferenceEvents = hiringEvents({
  close: (cause?: LeaveCause) => ({
    action: 'Preferences: Close',
    '05': tag('2030', since),
    32: at.preferences,
    34: controlOf(cause),
    92: at.dashboard,
    107: 'Preferences Drawer',
  }),
  openTemplates: {
    action: 'Preferences: View Hiring Templates',
    label: 'Open Hiring Pipeline Templates',
    '05': tag('2031', since),
    32: at.fromHrPreferences,
    34: 'Launch Card',
    92: templates,
    107: 'Preferences Drawer',
    170: 'Hiring Pipeline Templates',
  },
  goBack: (count: number) => ({
    action: 'Sub Navigation',
    label: 'Return to Job Postings Preferences Drawer',
    '05': tag('2032', since),
    32: templates,
    34: 'Back Arrow',
    92: at.fromHrPreferences,
    93: counted(count, 'Templates'),
    107: 'Hiring Pipeline Templates',
    170: 'Preferences',
  }),
});
