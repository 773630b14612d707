import type { LeaveCause } from '@vandrel/framework/drawer-base';
import {
  countText,
  definitionId,
  hiringAnalytics,
  leaveControlText,
  pageNames,
} from '../analytics/hiring-analytics';

const since = '20211227';
const templates = `${pageNames.fromHrPreferences}: Hiring Pipeline Templates`;

export const preferenceAnalytics = hiringAnalytics({
  close: (cause?: LeaveCause) => ({
    action: 'Preferences: Close',
    '05': definitionId('2030', since),
    where: pageNames.preferences,
    control: leaveControlText(cause),
    leadsTo: pageNames.dashboard,
    inside: 'Preferences Drawer',
  }),
  openTemplates: {
    action: 'Preferences: View Hiring Templates',
    label: 'Open Hiring Pipeline Templates',
    '05': definitionId('2031', since),
    where: pageNames.fromHrPreferences,
    control: 'Launch Card',
    leadsTo: templates,
    inside: 'Preferences Drawer',
    controlText: 'Hiring Pipeline Templates',
  },
  goBack: (count: number) => ({
    action: 'Sub Navigation',
    label: 'Return to Job Postings Preferences Drawer',
    '05': definitionId('2032', since),
    where: templates,
    control: 'Back Arrow',
    leadsTo: pageNames.fromHrPreferences,
    shown: countText(count, 'Templates'),
    inside: 'Hiring Pipeline Templates',
    controlText: 'Preferences',
  }),
});
