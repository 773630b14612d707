export const en = {
  'setup.options.yes': 'Yes',
  'setup.options.no': 'No',
  'setup.options.missing': 'Say yes or no. You can change it later.',
  'setup.options.taxCredits': 'Tax credits for new people',
  'setup.options.taxCredits.text': 'For some new employees the government lowers your taxes. We ask them, and apply for you.',
  'setup.options.taxCredits.ask': 'Do you want us to look for tax credits?',
  'setup.options.paycard': 'Pay cards',
  'setup.options.paycard.text': 'Whoever has no bank account gets their pay on a card.',
  'setup.options.paycard.fee': 'Each card costs {0} a month.',
  'setup.options.paycard.ask': 'Do you want to offer pay cards?',
  'setup.options.address': 'Street address',
  'setup.options.address.text': 'Your mail goes to a post office box. Tax agencies also have to know where your company is.',
};
export type Key = keyof typeof en;
