export const en = {
  'dashboard.title': 'Good to see you, {0}',
  'dashboard.empty': 'Nothing needs you here. The navigation takes you everywhere.',
  'dashboard.search': 'Which client are you working on?',
  'dashboard.searchButton': 'Find a client',
  'companies.title': 'Your clients',
  'companies.empty': 'No company has given you access yet.',
  'notifications.title': 'Notifications',
  'notifications.all': 'All notifications',
  'notifications.empty': 'You’re up to date. News for you will show up here.',
  'notifications.unread': 'Unread:',
};
export type Key = keyof typeof en;
