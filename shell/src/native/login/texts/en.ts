export const en = {
  'login.phone.touch': 'Touch ID',
  'login.phone.face': 'Face ID',
  'login.phone.fingerprint': 'Fingerprint',
  'login.phone.use': 'Use {0}',
  'login.phone.rememberMe': 'Remember my username',
  'login.phone.forgotUsername': 'Forgot your username?',
  'login.phone.forgotPassword': 'Forgot your password?',

  'login.phone.badUserPass':
    'Invalid Username or Password. Too many failed attempts will lock your account.',
  'login.phone.locked': 'Your account is locked. Ask your employer for a reset link.',
  'login.phone.lockedOr': 'Your account is locked. Ask your employer for a reset link, or',
  'login.phone.lockedChat': 'try out chatbot',
  'login.phone.lockedHelp': 'for help.',
  'login.phone.selfHealing':
    'Looks like something’s up with your account. Head over to {0} on a computer or mobile browser to take care of it.',
  'login.phone.trouble':
    'We’re sorry, but there’s trouble connecting. Please try again in a few minutes.  [{0}]',
  'login.phone.resetInProgress':
    'Your account is being reset. Finish that first, then sign in here.',
  'login.phone.passwordReset':
    'Your password has been reset. Choose a new one under “Forgot your password?”, then sign in here.',
  'login.phone.reissued': 'You’ve been given new sign-in details. Use them to sign in.',
  'login.phone.resetFirst':
    'Your account has to be reset before you can sign in on a phone. Do that at {0}, in a browser.',
  'login.phone.resetFirstTitle': 'Reset your account',

  'login.phone.more': 'More',
  'login.phone.back': 'Back to sign-in',
  'login.phone.requestAccess': 'Request access',
  'login.phone.privacy': 'Privacy policy',
  'login.phone.terms': 'Terms of use',
  'login.phone.security': 'Keep your identity safe',
  'login.phone.securityText':
    'We never ask for your password by phone, email or text message. If you think someone is using your identity, change your password, tell your employer, and ask one of the credit bureaus for a fraud alert:',
  'login.phone.call': 'Call {0}: {1}',
  'login.phone.close': 'Close',

  'login.phone.servers': 'Choose a server',
  'login.phone.serverNow': 'You’re using {0}.',
  'login.phone.usualServer': 'The usual one',

  'login.phone.verify': 'Verify that it’s you',
  'login.phone.howToSend': 'How should we send you a code?',
  'login.phone.sms': 'Text message',
  'login.phone.voice': 'Phone call',
  'login.phone.number': 'Number',
  'login.phone.sentSms':
    'A text message with a verification code was just sent to {0}. Enter the code below to continue.',
  'login.phone.sentVoice':
    'We’re calling you at {0} to send you a verification code through a recorded message. Please enter the code below to continue.',
  'login.phone.code': 'Verification code',
  'login.phone.timeLeft': 'The code expires in {0}.',
  'login.phone.expired': 'The code has expired.',
  'login.phone.resend': 'Send new code',
  'login.phone.otherWay': 'Get the code another way',
  'login.phone.rememberDevice': 'Remember this device',
  'login.phone.whyNotRemember': 'Why can’t this device be remembered?',
  'login.phone.levelThree':
    'Your current security level requires you to go through this verification process every time you log in. You can change this in My Profile.',
  'login.phone.continue': 'Continue',
  'login.phone.cancel': 'Cancel',
  'login.phone.wrongAnswer': 'That doesn’t match the answer we have. Try again.',
  'login.phone.wrongCode': 'This code isn’t right. Check it and try again.',
  'login.phone.usedCode': 'This code may already have been used. Send a new one.',
  'login.phone.notSent': 'We couldn’t send a code. Try again.',
  'login.phone.unreachable': 'We couldn’t reach the service. Check your connection and try again.',

  'login.phone.verifyPrompt': 'Sign in to the portal',
  'login.phone.setupTitle': '{0} Setup',
  'login.phone.setupFirst': 'Enter your username and password, then log in to continue with setup.',
  'login.phone.setup': 'Sign in with {0}',
  'login.phone.setupText':
    'Next time you can open the portal with {0}, without typing your password.',
  'login.phone.setupOther':
    'On this phone, {0} signs someone else in. If you set it up for yourself, they’ll have to enter their password again.',
  'login.phone.next': 'Next',
  'login.phone.skip': 'Skip',
  'login.phone.disclaimer': 'Before you use {0}',
  'login.phone.disclaimerText':
    'Your username and password are kept in this phone’s keychain. Anyone who can unlock this phone with {0} can then open your portal and see your pay and personal data. Only use it on a phone that’s yours alone.',
  'login.phone.accept': 'I understand and agree',
  'login.phone.changedMind': 'Changed your mind?',
  'login.phone.changedMindText': 'You can always enable and disable {0} from User Preferences.',
  'login.phone.gotIt': 'Got it!',
  'login.phone.choiceLater': 'You can set up {0} the next time you sign in with your password.',
  'login.phone.choiceTaken':
    'On this phone, {0} signs someone else in. You can set it up for yourself the next time you sign in with your password.',
  'login.phone.notSaved':
    '{0} couldn’t be set up. You’re signed in anyway, and can try again next time.',
};

export type PhoneLoginKey = keyof typeof en;
