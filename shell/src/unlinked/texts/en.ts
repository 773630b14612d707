export const en = {
  'qel.core.unlinkedState.title': 'Request access to your company',
  'qel.core.unlinkedState.intro':
    'You’re signed in, but not linked to a company yet. Tell us which one you work for, and we’ll send your request to its administrator.',
  'qel.core.unlinkedState.requestAccess.companyId': 'Company ID',
  'qel.core.unlinkedState.requestAccess.companyId.hint': '8 digits',
  'qel.core.unlinkedState.requestAccess.companyId.help': 'Where to find the company ID',
  'qel.core.unlinkedState.requestAccess.companyId.tooltip':
    'It’s on your pay statement, above the company’s name. You can also ask your administrator.',
  'qel.core.unlinkedState.requestAccess.companyIdValidation':
    'Enter the 8 digits of the company ID.',
  'qel.core.unlinkedState.requestAccess.messageLabel': 'Message',
  'qel.core.unlinkedState.requestAccess.message':
    'Please give me access to our company in the portal.',
  'qel.core.unlinkedState.requestAccess.submit': 'Send request',
  'qel.core.unlinkedState.requestAccess.submit.success':
    'Your request has been sent. Once it’s approved, sign in again to see your company.',
  'qel.core.unlinkedState.requestAccess.onboardingErrorTitle': 'This company isn’t ready yet',
  'qel.core.unlinkedState.requestAccess.onboardingErrorMessage':
    'It’s still being set up. Try again in a few days, or ask your administrator when it starts.',
  'qel.core.unlinkedState.requestAccess.invalidCompanyTitle':
    'We couldn’t find a company with this ID. Check the number on your pay statement.',
  'qel.core.unlinkedState.requestAccess.alreadyLinkedMessage':
    'You already have access to this company. Sign out and sign in again to see it.',
  'qel.core.unlinkedState.requestAccess.alreadyRequestedMessage':
    'You’ve already requested access to this company. Your administrator hasn’t decided yet.',
  'qel.core.unlinkedState.requestAccess.inDoubt': 'We’re not sure whether your request was sent.',
  'qel.core.unlinkedState.companyVerification.verificationSuccess': 'The company ID is complete.',
  'qel.core.unlinkedState.companyVerification.error': 'Your request wasn’t sent.',
  'qel.core.unlinkedState.companyVerification.error.subtitle':
    'Try again in a moment. If that doesn’t help, ask your administrator.',
};

export type UnlinkedKey = keyof typeof en;
