import { analytics, type Dimensions } from '@vandrel/framework/analytics';

interface Submission {
  companyId: string;
  status: 'Success' | 'Fail';
  reason: string | undefined;
  changeRequestId?: string;
  /** True if the user has changed the proposed message. */
  hasOwnMessage: boolean;
}

/**
 * The analytics for requests for access to a company. `place` is the page on which the request is
 * made.
 */
export const accessAnalytics = (place: Dimensions) =>
  analytics(
    { category: 'Company Linking', ...place },
    {
      initiate: {
        action: 'Link Company: Initiate',
        eventId: 'FRM:2116:20200522',
        area: 'Company Linking, User Access',
      },
      incomplete: {
        action: 'Link Company: Validation Error Displayed',
        label: 'Company ID',
        eventId: 'FRM:2119:20200522',
        message: 'You must enter a valid ID.',
      },
      submit: ({ companyId, status, reason, changeRequestId = '', hasOwnMessage }: Submission) => ({
        action: 'Link Company: Submit',
        label: 'Request Submitted',
        eventId: 'FRM:2118:20200522',
        outcome: status,
        control: 'Button',
        message: reason,
        subject: 'Company Linking Request',
        // The leading space is part of the expected value.
        detail: ` Requesting Access to: ${companyId}`,
        recordId: changeRequestId,
        controlText: 'Submit',
        option: hasOwnMessage ? 'Yes' : 'No',
      }),
    },
  );
