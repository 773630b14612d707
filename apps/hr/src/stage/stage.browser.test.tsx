import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

const title = page.getByRole('heading', { level: 1 });

test.each<[context: object, title: string, back: string | undefined]>([
  [{}, 'HR Center', undefined],
  [{ viewId: 'hrEventsCalendarView' }, 'Events calendar', 'HR Center'],
  [
    { viewId: 'hrEventsCalendarView', breadcrumbData: [{ id: 'gone', name: 'Your bank' }] },
    'Events calendar',
    'HR Center',
  ],
  [
    { viewId: 'hrEventsCalendarView', deepLink: true, sourceApplication: 'HRO_ADM' },
    'Events calendar',
    'HR Center',
  ],
  [
    { viewId: 'prCreateNewReviewView', viewContext: { review: { reviewId: 501, isCopy: true } } },
    'Copy a review',
    'HR Center',
  ],
  [{ viewId: 'constructor', deepLink: null }, 'HR Center', undefined],
  [{ viewId: 'hrDeidentifiedClientView', breadcrumbData: 'x' }, 'HR Center', undefined],
])('Opening HR with %o shows "%s", with a link back to %s', async (context, shown, back) => {
  await openApplication(manifest, 'HRO_ADM', 'admin', { context });
  await expect.element(title).toHaveTextContent(shown);
  expect(document.querySelector('.qel-back-link')?.textContent).toBe(back);
});
