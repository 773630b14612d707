export const en = {
  'dashboard.title': 'Good to see you, {0}',
  'dashboard.empty': 'Your tiles will stand here. Until then, the navigation takes you everywhere.',
};
export type Key = keyof typeof en;
