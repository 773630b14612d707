export const en = {
  'setup.stateTaxes.place': 'State and local taxes are on a separate page',
  'setup.stateTaxes.place.text': 'When you’re done there, you’ll come back here.',
  'setup.stateTaxes.open': 'Open taxes',
};
export type Key = keyof typeof en;
