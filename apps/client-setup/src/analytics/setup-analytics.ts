import { analytics } from '@vandrel/framework/analytics';

const category = 'Client Onboarding';
const at = (place: string) => ({ where: `${category}: ${place}` });

export const setupAnalytics = analytics(
  { category, eventId: '', area: category, where: category, workflow: 'Client Self-Onboarding' },
  {
    openSetup: (template: string) => ({
      action: 'Open Setup',
      ...at('Dashboard'),
      label: template,
    }),
    openActivity: (template: string, activity: string) => ({
      action: 'Open Activity',
      ...at(template),
      label: activity,
    }),
    completeTask: (template: string, task: string) => ({
      action: 'Complete Task',
      ...at(template),
      label: task,
    }),
    invite: { action: 'Invite Administrator', ...at('Administrators') },
    changeAdministrator: { action: 'Change Administrator', ...at('Administrators') },
  },
);
