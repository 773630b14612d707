export const en = {
  'login.title': 'Sign in',
  'login.username': 'User name',
  'login.password': 'Password',
  'login.submit': 'Sign in',
  'login.usernameMissing': 'Enter your user name.',
  'login.passwordMissing': 'Enter your password.',
  'login.refused': 'The user name and the password don’t match. Check both and try again.',
  'login.locked': 'This user is locked after too many attempts. Ask your administrator to unlock it.',
  'login.unreachable': 'We couldn’t reach the portal. Check your connection and try again.',
  'login.otherLanguage': 'Español',
  'login.documentFirst': 'You need to Login First before you can Access Requested Documents',
};

export type LoginKey = keyof typeof en;
