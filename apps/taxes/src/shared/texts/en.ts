export const en = {
  'taxes.title': 'Tax center',
  'taxes.ein': 'EIN:',
  'taxes.einEnds': 'ends in {0}',
  'taxes.closed': 'The tax center is closed to you',
  'taxes.closedText': 'An administrator of your company can open it for you.',

  'taxes.locked': 'You can’t change this',
  'taxes.lockedText': 'An administrator of your company can.',
  'taxes.print': 'Print',
  'taxes.agency': 'About {0}',
  'taxes.agency.state': 'State',
  'taxes.agency.taxes': 'For',
  'taxes.agency.number': 'What it calls its number',
  'taxes.agency.forms': 'How it writes it',
  'taxes.agency.time': 'How long it takes',
};
export type Key = keyof typeof en;
