import { expect, test } from 'vitest';
import { newReview, ReviewDraft } from '../model/draft';
import { detailsFaults } from './faults';

test.each([
  ['active', []],
  ['new', ['reviews.description.special']],
])(
  'In a review that is %s, a description with invalid characters causes these errors: %j',
  (status, faults) => {
    const review = {
      ...newReview('A1'),
      ...(status === 'active' && {
        isNew: false,
        status: 'active',
        areAssessmentsCreated: true,
        isReviewStarted: true,
      }),
      title: 'Year 2026',
      description: 'Allow ~30 minutes <each>.',
      reviewPeriod: { startDate: '1/1/2026', endDate: '12/31/2026' },
      reviewees: { isAllEmployees: true, WEIds: [], positionEntIds: [] },
      schedules: { scheduleType: 'instance', manager: {} },
    } as const;
    const draft = new ReviewDraft(structuredClone(review) as never, {
      employees: [],
      positions: [],
      library: [],
      methods: [],
    });
    expect(detailsFaults(draft)).toEqual(faults);
  },
);
