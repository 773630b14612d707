import { analytics, type Dimensions } from '@vandrel/framework/analytics';

interface Submission {
  companyId: string;
  status: 'Success' | 'Fail';
  reason: string | undefined;
  changeRequestId?: string;
  /** Somebody has written a message of their own. */
  hasOwnMessage: boolean;
}

/** What is reported of a request for access, from wherever it is made. */
export const accessAnalytics = (place: Dimensions) =>
  analytics(
    { category: 'Company Linking', ...place },
    {
      initiate: { action: 'Link Company: Initiate', eventId: 'FRM:2116:20200522', area: 'Company Linking, User Access' },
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
        75: 'Company Linking Request',
        // The blank in front is part of the value.
        127: ` Requesting Access to: ${companyId}`,
        152: changeRequestId,
        controlText: 'Submit',
        172: hasOwnMessage ? 'Yes' : 'No',
      }),
    },
  );
