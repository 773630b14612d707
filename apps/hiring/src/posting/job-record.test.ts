import { expect, test } from 'vitest';
import type { JobPosting } from '../records';
import { managersIn, rowOf } from './job-record';

const locations = [{ id: 'L1', name: 'Main Street' }];
const postingWith = (fields: Partial<JobPosting>): JobPosting => ({
  id: 'P1',
  details: { title: 'Baker', type: 'FULL_TIME', description: '', locationId: 'L1' },
  stages: [],
  state: 'ACTIVE',
  phase: 'PUBLISHED',
  created: '2026-12-01T00:00:00Z',
  creatorGuid: 'G1',
  ...fields,
});

test.each([
  { state: 'ACTIVE', phase: 'PUBLISHED', status: 'ACTIVE', statusKey: 'PUBLISHED' },
  { state: 'closed', phase: 'PUBLISHED', status: 'closed', statusKey: 'CLOSED' },
  { state: 'CLOSED', phase: 'DRAFT', status: 'DRAFT', statusKey: 'DRAFT' },
  {
    state: 'CLOSED',
    phase: 'PUBLICATION_FAILED',
    status: 'CLOSED',
    statusKey: 'PUBLICATION_FAILED',
  },
])(
  'A job with the state $state and the phase $phase has the status $status and is shown as $statusKey',
  ({ state, phase, status, statusKey }) => {
    const posting = postingWith({ state, phase });
    expect(rowOf(posting, locations)).toMatchObject({ status, statusKey });
  },
);

test('Hiring managers are read from both formats and keep all their data when they are saved', () => {
  const ana = { ueid: 'W1', displayText: 'Ana M. Ruiz', initials: 'AR', photoId: 'F1' };
  const bo = { id: 'W2', name: 'Bo' };
  expect(managersIn([ana, bo])).toEqual([
    ana,
    { ...bo, ueid: 'W2', displayText: 'Bo', initials: 'B' },
  ]);
});

test('A job shows its location, known job boards and, unless it is a draft, its number of candidates', () => {
  const boards = { CORKBOARD: { selected: true }, INDEED: { selected: true } };
  const published = rowOf(postingWith({ boards }), locations, {});
  expect(published).toMatchObject({
    locationDetails: { name: 'Main Street' },
    candidateCount: { total: 0, unviewed: 0 },
  });
  expect(published.boards).toEqual({ INDEED: { selected: true, label: 'Indeed' } });

  const counts = { P1: { total: 3, unviewed: 1 } };
  const draft = rowOf(postingWith({ phase: 'DRAFT' }), locations, counts);
  expect(draft.candidateCount).toBeUndefined();
});

test('A job can be shown if its location is unknown or the service leaves out fields', () => {
  const { locationDetails } = rowOf(postingWith({}), []);
  expect(locationDetails).toEqual({ id: '', name: '' });
  const incomplete = { id: 'P2', state: 'ACTIVE', phase: 'PUBLISHED' } as JobPosting;
  expect(rowOf(incomplete, locations)).toMatchObject({ stages: [], boards: {} });
});
