export const en = {
  'taxes.title': 'Tax center',
  'taxes.ein': 'EIN:',
  'taxes.einEnds': 'ends in {0}',
  'taxes.closed': 'You don’t have access to the tax center',
  'taxes.closedText': 'An administrator of your company can give you access.',

  'taxes.locked': 'You can’t change this',
  'taxes.lockedText': 'An administrator of your company can.',
  'taxes.print': 'Print',
  'taxes.agency': 'About {0}',
  'taxes.agency.state': 'State',
  'taxes.agency.taxes': 'Taxes',
  'taxes.agency.number': 'Type of ID',
  'taxes.agency.forms': 'ID format',
  'taxes.agency.time': 'Processing time',
};
export type Key = keyof typeof en;
