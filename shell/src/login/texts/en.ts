export const en = {
  'login.title': 'Sign in',
  'login.username': 'Username',
  'login.password': 'Password',
  'login.submit': 'Sign in',
  'login.usernameMissing': 'Enter your username.',
  'login.passwordMissing': 'Enter your password.',
  'login.refused': 'The username and password don’t match. Check both and try again.',
  'login.locked':
    'This account is locked after too many attempts. Ask your administrator to unlock it.',
  'login.unreachable': 'We couldn’t reach the portal. Check your connection and try again.',
  'login.late': 'The portal took too long to answer. Try again in a moment.',
  'login.otherLanguage': 'Español',
  'login.documentFirst': 'You need to Login First before you can Access Requested Documents',
  'login.again.title': 'Sign in to continue',
  'login.again.text':
    'Your session has ended. Everything you’ve entered is still here, but nothing is saved until you sign in again.',
  'login.again.staff': 'Sign in from a new window. This page will then continue automatically.',
  'login.again.open': 'Open sign-in',
  'login.help': 'Help',
  'login.help.unread': 'Unread messages: {0}',
  'login.help.failed': 'Help couldn’t be opened. Try again.',
};

export type LoginKey = keyof typeof en;
