import { analytics } from '@vandrel/framework/analytics';

export const placeAnalytics = analytics(
  { category: 'Company', area: 'Company Details' },
  {
    load: { start: 'Load Locations' },
    loaded: { stop: 'Load Locations' },
    search: { action: 'Search Locations' },
    filter: { action: 'Filter Locations: Apply' },
    turn: { action: 'Locations: Pagination' },
    leave: ({ isSaved, isNew }: { isSaved: boolean; isNew: boolean }) => ({
      action: `${isNew ? 'Add' : 'Edit'} Location: ${isSaved ? 'Save' : 'Exit'}`,
    }),
    answerAddress: (isInvalid: boolean, answer: 'AsTyped' | 'Suggested' | undefined) => ({
      action: `Address Check: ${isInvalid ? 'Unverified' : 'Corrected'}`,
      label: answer ?? 'Change',
    }),
  },
);
