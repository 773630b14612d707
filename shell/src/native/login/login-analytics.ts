import { analytics } from '@vandrel/framework/analytics';

const landing = { where: 'Login Landing' };
const more = { where: 'Login: More' };

export const loginAnalytics = analytics(
  { category: 'Login' },
  {
    forgotUsername: { action: 'Forgot Username', ...landing },
    forgotPassword: { action: 'Forgot Password', ...landing },
    requestAccess: { action: 'Request Access', ...more },
    openMore: { action: 'Sub-Navigation', label: 'More', ...landing },
    leaveMore: { action: 'Sub-Navigation', label: 'Back to Login', ...more },
    openSecurity: { action: 'Sub-Navigation', category: 'Info', label: 'Security', ...more },
    leaveSecurity: {
      action: 'Sub-Navigation',
      category: 'Info',
      label: 'Exit',
      where: 'Security Info',
    },
    callBureau: (label: string) => ({
      action: 'Call Credit Bureau',
      category: 'Info',
      label,
      where: 'Security Info',
    }),
    privacyPolicy: { action: 'Sub-Navigation', category: 'Info', label: 'Privacy Policy', ...more },
    termsOfUse: { action: 'Sub-Navigation', category: 'Info', label: 'TermsOfUse', ...more },
    turnOn: (name: string) => ({ action: `Turn On ${name}`, ...landing }),
    closeSetup: (name: string) => ({ action: 'OK', where: `${name} Pop-up` }),
    refused: (label: string, transactionId = '') => ({
      action: 'Sign-in Refused',
      label,
      transactionId,
      ...landing,
    }),
    /**
     * A step of the two-factor authentication, and whether the user wants to remember the device.
     */
    verify: (label: string, remembers: boolean) => ({
      action: 'Verify',
      label,
      remembers,
      where: 'MFA',
    }),
    // The space at the end is intended. Analytics has always used this name.
    resend: { action: 'Code re-sent ', where: 'MFA OTP code was re-sent' },
  },
);
