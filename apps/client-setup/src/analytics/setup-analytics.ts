import { analytics } from '@vandrel/framework/analytics';

const category = 'Client Onboarding';
const screenName = (name: string) => `${category}: ${name}`;

export const setupAnalytics = analytics(
  { category, eventId: '', area: category, where: category, workflow: 'Client Self-Onboarding' },
  {
    openSetup: (templateName: string) => ({
      action: 'Open Setup',
      where: screenName('Dashboard'),
      label: templateName,
    }),
    openActivity: (template: string, activity: string) => ({
      action: 'Open Activity',
      where: screenName(template),
      label: activity,
    }),
    completeTask: (template: string, task: string) => ({
      action: 'Complete Task',
      where: screenName(template),
      label: task,
    }),
    invite: { action: 'Invite Administrator', where: screenName('Administrators') },
    changeAdministrator: { action: 'Change Administrator', where: screenName('Administrators') },
  },
);
