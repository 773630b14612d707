export const en = {
  'myOffers.poweredBy': 'Powered by',
  'myOffers.managePreferences': 'Manage preferences',
  'myOffers.noOffers.title': 'There are no offers for you now',
  'myOffers.noOffers.subTitle': 'When a partner has something for you, you find it here.',
  'myOffers.banner.title': 'Offers for you',
  'myOffers.banner.subTitle': 'What partners of your employer offer to those who work there. It’s up to you what you use.',
  'myOffers.connected': 'You use these',
  'myOffers.notConnected': 'You could use these',

  'myOffers.open': 'Find out more',
  'myOffers.manage': 'Manage',
  'myOffers.referralFailed': 'This offer can’t be opened now. Please try again later.',

  'myOffers.payactiv.earningsAvailable': '{0} of your pay is there for you already',
  'myOffers.payactiv.getPaid': 'Get a part of your pay before payday.',
  'myOffers.payactiv.getDetails': 'Get details',

  'myOffers.partners.finfit': 'Check how you stand with money, and plan ahead.',
  'myOffers.partners.corestream': 'Insurance and discounts that you pay out of your pay.',
  'myOffers.partners.corestreamnoconsent': 'Insurance and discounts that you pay out of your pay.',
  'myOffers.partners.vandrelpay': 'Have your pay on a card, without a bank account.',
  'myOffers.partners.hnrblock': 'Get help with your tax return.',
  'myOffers.partners.turbotax': 'File your tax return online.',
  'myOffers.partners.allstateauto': 'Insure your car.',
  'myOffers.partners.allstatehome': 'Insure your home.',
  'myOffers.partners.paypaldirectdeposit': 'Have your pay sent straight to your account there.',
  'myOffers.partners.sofi': 'Loans and savings.',
  'myOffers.partners.aflac': 'Money when you are ill or hurt.',
  'myOffers.partners.viva': 'Help with your health, wherever you are.',
  'myOffers.partners.perpay': 'Buy now, and pay out of your next pay.',
  'myOffers.partners.benefitsme': 'Discounts for you and your family.',
  'myOffers.partners.goskills': 'Learn something new online.',
  'myOffers.partners.icon': 'Save for later, out of each pay.',
  'myOffers.partners.sholder': 'Somebody to talk to when times are hard.',
  'myOffers.partners.manifest': 'Take your retirement savings along from a former job.',

  'myOffers.partners.vandrelpay.footer':
    'The card is issued by a partner bank. It may charge <b>fees</b>, which it tells you of before you order the card.',
  'myOffers.partners.paypaldirectdeposit.footer':
    'Whether pay arrives <b>early</b> depends on when your employer sends it. The partner’s own terms hold.',

  'myOffers.consent.agreeTitle': 'Use this offer?',
  'myOffers.consent.agreeText':
    'For this, {0} has to know who you are, where you work and what you earn. You can take that back at any time.',
  'myOffers.consent.agree': 'Agree and connect',
  'myOffers.consent.withdrawTitle': 'You use this offer',
  'myOffers.consent.withdrawText':
    '{0} knows who you are, where you work and what you earn. If you disconnect, it gets nothing new from here.',
  'myOffers.consent.withdraw': 'Disconnect',
  'myOffers.consent.agreed': 'Connected',
  'myOffers.consent.withdrawn': 'Disconnected',
};
export type Key = keyof typeof en;
