import { analytics } from '@vandrel/framework/analytics';

export const bankAnalytics = analytics(
  { category: 'Company', area: 'System Banks' },
  {
    search: { action: 'Search Banks' },
    filter: { action: 'Filter Banks: Apply' },
    turn: { action: 'Banks: Pagination' },
    leave: ({ isSaved, isNew }: { isSaved: boolean; isNew: boolean }) => ({
      action: `${isNew ? 'Add' : 'Edit'} Bank: ${isSaved ? 'Save' : 'Exit'}`,
    }),
    removeSite: { action: 'Edit Bank: Remove Address' },
  },
);
