export const en = {
  'taxes.title': 'Tax center',
  'taxes.ein': 'EIN:',
  'taxes.einEnds': 'ends in {0}',
  'taxes.closed': 'The tax center is closed to you',
  'taxes.closedText': 'An administrator of your company can open it for you.',
};
export type Key = keyof typeof en;
