export const en = {
  'dashboard.title': 'Good to see you, {0}',
  'dashboard.empty': 'There is nothing here. The navigation takes you everywhere.',
  'dashboard.search': 'Which client are you working on?',
  'dashboard.searchButton': 'Find a client',
};
export type Key = keyof typeof en;
