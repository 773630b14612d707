import { transactionSummary } from '@vandrel/company/user-access';
import { analytics } from '@vandrel/framework/analytics';
import type { ServerMessage } from '@vandrel/framework/messages';

export const approvalAnalytics = analytics(
  { category: 'Company', area: 'Approvals' },
  {
    search: { action: 'Search Approvals' },
    filter: { action: 'Filter Approvals: Apply' },
    turn: { action: 'Approvals: Pagination' },
    open: (changeType: string) => ({ action: 'Approvals: Open Request', leadsTo: changeType }),
    decide: (changeType: string, status: string) => ({
      action: 'Approvals: Decide',
      leadsTo: changeType,
      outcome: status,
    }),
    openRules: { action: 'Approval Rules: Open' },
    /** `errors`: the messages of a failed save. */
    saveRule({ isNew, errors }: { isNew: boolean; errors?: readonly ServerMessage[] }) {
      const isSuccess = errors === undefined;
      const { transactionStatus, errorCodes } = transactionSummary(isSuccess, errors ?? []);
      return {
        action: `Approval Rules: ${isNew ? 'Add' : 'Change'}`,
        outcome: transactionStatus,
        message: errorCodes,
      };
    },
    deleteRule: { action: 'Approval Rules: Delete' },
  },
);
