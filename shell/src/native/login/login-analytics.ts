import { analytics } from '@vandrel/framework/analytics';

const landingView = { where: 'Login Landing' };
const moreView = { where: 'Login: More' };

export const loginAnalytics = analytics(
  { category: 'Login' },
  {
    forgotUsername: { action: 'Forgot Username', ...landingView },
    forgotPassword: { action: 'Forgot Password', ...landingView },
    requestAccess: { action: 'Request Access', ...moreView },
    openMore: { action: 'Sub-Navigation', label: 'More', ...landingView },
    leaveMore: { action: 'Sub-Navigation', label: 'Back to Login', ...moreView },
    openSecurity: { action: 'Sub-Navigation', category: 'Info', label: 'Security', ...moreView },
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
    privacyPolicy: {
      action: 'Sub-Navigation',
      category: 'Info',
      label: 'Privacy Policy',
      ...moreView,
    },
    termsOfUse: { action: 'Sub-Navigation', category: 'Info', label: 'TermsOfUse', ...moreView },
    turnOn: (name: string) => ({ action: `Turn On ${name}`, ...landingView }),
    closeSetup: (name: string) => ({ action: 'OK', where: `${name} Pop-up` }),
    refused: (label: string, transactionId = '') => ({
      action: 'Sign-in Refused',
      label,
      transactionId,
      ...landingView,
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
