import { analytics } from '@vandrel/framework/analytics';

const common = { category: 'User', area: 'Company verification' };

/**
 * The events, by the place where users confirm their records: in the application, or on the page
 * for users without a company.
 */
export const linkAnalyticsByPlace = {
  stage: analytics(common, {
    load: { action: 'External:CompanyVerification:StageLoad' },
    dismiss: { action: 'External:CompanyVerification:DismissLink' },
    send: { action: 'External:CompanyVerification:OtpGenerate' },
    verify: { action: 'External:CompanyVerification:OtpValidate' },
  }),
  card: analytics(common, {
    load: { action: 'ExternalClientless:CompanyVerification:CardLoad' },
    dismiss: { action: 'ExternalClientless:CompanyVerification:DismissLink' },
    send: { action: 'ExternalClientless:CompanyVerification:OtpGenerate' },
    verify: { action: 'ExternalClientless:CompanyVerification:OtpValidate' },
  }),
};
export type OwnLinksPlace = keyof typeof linkAnalyticsByPlace;

export const staffLinkAnalytics = analytics(common, {
  load: { action: 'Internal:CompanyVerification:CardLoad' },
  unverify: { action: 'Internal:CompanyVerification:UnverifyLink' },
});
