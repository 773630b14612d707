export const en = {
  'myOffers.poweredBy': 'Powered by',
  'myOffers.managePreferences': 'Manage preferences',
  'myOffers.noOffers.title': 'No offers for you right now',
  'myOffers.noOffers.subTitle': 'When a partner has an offer for you, you’ll find it here.',
  'myOffers.banner.title': 'Offers for you',
  'myOffers.banner.subTitle':
    'Your employer’s partners offer these to employees. It’s up to you what you use.',
  'myOffers.connected': 'Offers you use',
  'myOffers.notConnected': 'More offers',

  'myOffers.open': 'Learn more',
  'myOffers.manage': 'Manage',
  'myOffers.referralFailed': 'This offer can’t be opened now. Please try again later.',

  'myOffers.payactiv.earningsAvailable': '{0} of your pay is already available',
  'myOffers.payactiv.getDetails': 'Get details',

  'myOffers.partners.payactiv': 'Get part of your pay before payday.',
  'myOffers.partners.finfit': 'Check your finances and plan ahead.',
  'myOffers.partners.corestream': 'Insurance and discounts, deducted from your pay.',
  'myOffers.partners.corestreamnoconsent': 'Insurance and discounts, deducted from your pay.',
  'myOffers.partners.vandrelpay': 'Get your pay on a card. No bank account needed.',
  'myOffers.partners.hnrblock': 'Get help with your tax return.',
  'myOffers.partners.turbotax': 'File your tax return online.',
  'myOffers.partners.allstateauto': 'Insure your car.',
  'myOffers.partners.allstatehome': 'Insure your home.',
  'myOffers.partners.paypaldirectdeposit': 'Get your pay by direct deposit to your account there.',
  'myOffers.partners.sofi': 'Loans and savings.',
  'myOffers.partners.aflac': 'Cash benefits when you’re sick or hurt.',
  'myOffers.partners.viva': 'Health care help, wherever you are.',
  'myOffers.partners.perpay': 'Buy now, and pay from your next paycheck.',
  'myOffers.partners.benefitsme': 'Discounts for you and your family.',
  'myOffers.partners.goskills': 'Learn something new online.',
  'myOffers.partners.icon': 'Save for the future from every paycheck.',
  'myOffers.partners.sholder': 'Someone to talk to when times are hard.',
  'myOffers.partners.manifest': 'Move your retirement savings from a former job.',

  'myOffers.partners.vandrelpay.footer':
    'The card is issued by a partner bank. It may charge <b>fees</b>, which you’ll see before you order the card.',
  'myOffers.partners.paypaldirectdeposit.footer':
    'Whether pay arrives <b>early</b> depends on when your employer sends it. The partner’s own terms apply.',

  'myOffers.consent.agreeTitle': 'Use this offer?',
  'myOffers.consent.agreeText':
    'To use it, you share who you are, where you work and what you earn with {0}. You can stop sharing at any time.',
  'myOffers.consent.agree': 'Agree and connect',
  'myOffers.consent.withdrawTitle': 'You’re using this offer',
  'myOffers.consent.withdrawText':
    '{0} knows who you are, where you work and what you earn. If you disconnect, we won’t send it anything new.',
  'myOffers.consent.withdraw': 'Disconnect',
  'myOffers.consent.agreed': 'Connected',
  'myOffers.consent.withdrawn': 'Disconnected',
};
export type Key = keyof typeof en;
