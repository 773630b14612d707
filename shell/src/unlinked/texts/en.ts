export const en = {
  'qel.core.unlinkedState.title': 'Ask for access to your company',
  'qel.core.unlinkedState.intro':
    'You’re signed in, but not linked to a company yet. Tell us which one you work for, and its administrator gets your request.',
  'qel.core.unlinkedState.requestAccess.companyId': 'Company ID',
  'qel.core.unlinkedState.requestAccess.companyId.hint': '8 digits',
  'qel.core.unlinkedState.requestAccess.companyId.help': 'Where to find the company ID',
  'qel.core.unlinkedState.requestAccess.companyId.tooltip':
    'It stands on your pay statement, above the company’s name. You can also ask your administrator.',
  'qel.core.unlinkedState.requestAccess.companyIdValidation': 'Enter the 8 digits of the company ID.',
  'qel.core.unlinkedState.requestAccess.messageLabel': 'Message',
  'qel.core.unlinkedState.requestAccess.message': 'Please give me access to our company in the portal.',
  'qel.core.unlinkedState.requestAccess.submit': 'Send request',
  'qel.core.unlinkedState.requestAccess.submit.success': 'Your request has been sent. You’ll get a mail when it’s been decided.',
  'qel.core.unlinkedState.requestAccess.onboardingErrorTitle': 'This company isn’t ready yet',
  'qel.core.unlinkedState.requestAccess.onboardingErrorMessage':
    'It’s still being set up. Try again in a few days, or ask your administrator when it starts.',
  'qel.core.unlinkedState.requestAccess.invalidCompanyTitle':
    'We don’t know a company with this ID. Check the digits on your pay statement.',
  'qel.core.unlinkedState.requestAccess.alreadyLinkedMessage': 'You already have access to this company. Sign out and in again to see it.',
  'qel.core.unlinkedState.requestAccess.alreadyRequestedMessage':
    'You’ve already asked for access to this company. Your administrator still has to decide.',
  'qel.core.unlinkedState.companyVerification.verificationSuccess': 'The company ID is complete.',
  'qel.core.unlinkedState.companyVerification.error': 'Your request wasn’t sent.',
  'qel.core.unlinkedState.companyVerification.error.subtitle': 'Try again in a moment. If that doesn’t help, ask your administrator.',
};

export type UnlinkedKey = keyof typeof en;
