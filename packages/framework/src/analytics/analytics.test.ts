import { afterEach, expect, test } from 'vitest';
import { inject } from '../injector/injector';
import { Tracker, type TrackingRecord } from '../tracking/tracking';
import { analyticsService } from './analytics';

const records: TrackingRecord[] = [];
const remove = Tracker.collectors.add((record) => records.push(record));
afterEach(() => {
  remove();
  Tracker.collectors.disable();
});

test('Each method reports its own values with the common ones, and never throws', () => {
  Tracker.collectors.enable();
  records.length = 0;
  const Reviews = analyticsService(
    'ReviewAnalytics',
    { category: 'Human Resources', area: 'HR Center' },
    {
      open: {
        action: 'Open Review',
        '05': 'PPL:2194:20201228',
        status: 'Draft',
        unnumbered: { status: 'new' },
      },
      save: (review: { title: string; questions?: number }) => [
        {
          action: 'Save Review',
          area: 'Employees',
          91: `"${review.title}"`,
          shown: review.questions,
        },
        { action: 'Tasks', category: 'Tasks' },
      ],
      loadStarted: { mark: 'Load' },
      loaded: (rows: number) => ({
        measure: 'Load --> Loaded',
        since: 'Load',
        mark: 'Loaded',
        shown: `${rows} Reviews`,
      }),
    },
  );
  const reviews = inject(Reviews);
  reviews.open();
  reviews.save({ title: 'Q3', questions: 0 });
  expect(() => reviews.save(undefined as never)).not.toThrow();
  reviews.loadStarted();
  reviews.loaded(4);
  expect(inject('ReviewAnalytics')).toBe(reviews);
  expect(records.map(({ label, type, data }) => (type === 'error' ? type : [label, data]))).toEqual(
    [
      [
        'Open Review',
        {
          category: 'Human Resources',
          dimension31: 'HR Center',
          dimension05: 'PPL:2194:20201228',
          dimension147: 'Draft',
          status: 'new',
        },
      ],
      [
        'Save Review',
        {
          category: 'Human Resources',
          dimension31: 'Employees',
          dimension91: '"Q3"',
          dimension93: 0,
        },
      ],
      ['Tasks', { category: 'Tasks', dimension31: 'HR Center' }],
      'error',
      ['Load', { category: 'Human Resources' }],
      ['Loaded', { category: 'Human Resources' }],
      [
        'Load --> Loaded',
        {
          category: 'Human Resources',
          dimension31: 'HR Center',
          dimension93: '4 Reviews',
          duration: expect.any(Number),
        },
      ],
    ],
  );
});
