export const en = {
  'dashboard.title': 'Good to see you, {0}',
  'dashboard.empty': 'Nothing here yet. Use the menu to find what you need.',
  'dashboard.search': 'Which client are you working on?',
  'dashboard.searchButton': 'Find a client',
};
export type Key = keyof typeof en;
