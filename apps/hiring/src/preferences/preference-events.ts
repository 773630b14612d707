import type { LeaveCause } from '@vandrel/framework/drawer-base';
import { at, controlOf, counted, hiringEvents, tag } from '../analytics/rule';

const since = '20211227';
const templates = `${at.fromHrPreferences}: Hiring Pipeline Templates`;

/** What is done with the drawer of preferences. */
export const preferenceEvents = hiringEvents({
  close: (cause?: LeaveCause) => ({
    action: 'Preferences: Close',
    '05': tag('2030', since),
    where: at.preferences,
    control: controlOf(cause),
    leadsTo: at.dashboard,
    inside: 'Preferences Drawer',
  }),
  openTemplates: {
    action: 'Preferences: View Hiring Templates',
    label: 'Open Hiring Pipeline Templates',
    '05': tag('2031', since),
    where: at.fromHrPreferences,
    control: 'Launch Card',
    leadsTo: templates,
    inside: 'Preferences Drawer',
    controlText: 'Hiring Pipeline Templates',
  },
  goBack: (count: number) => ({
    action: 'Sub Navigation',
    label: 'Return to Job Postings Preferences Drawer',
    '05': tag('2032', since),
    where: templates,
    control: 'Back Arrow',
    leadsTo: at.fromHrPreferences,
    shown: counted(count, 'Templates'),
    inside: 'Hiring Pipeline Templates',
    controlText: 'Preferences',
  }),
});
