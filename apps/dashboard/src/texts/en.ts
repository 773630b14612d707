export const en = {
  'dashboard.title': 'Good to see you, {0}',
  'dashboard.empty': 'Nothing needs you here. The navigation takes you everywhere.',
  'dashboard.search': 'Which client do you work for?',
  'dashboard.searchButton': 'Find a client',
  'companies.title': 'Your clients',
  'companies.empty': 'No company has given you access yet.',
  'notifications.title': 'Notifications',
  'notifications.all': 'All notifications',
  'notifications.empty': 'Nothing new. What we have to tell you will stand here.',
  'notifications.unread': 'Unread:',
};
export type Key = keyof typeof en;
