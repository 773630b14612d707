export const en = {
  'setup.stateTaxes.place': 'State and local taxes have a page of their own',
  'setup.stateTaxes.place.text': 'When you’re done there, it leads you back here.',
  'setup.stateTaxes.open': 'Open state and local taxes',
};
export type Key = keyof typeof en;
