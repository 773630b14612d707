import { expect, test } from 'vitest';
import type { JobPosting } from '../records';
import { managersIn, rowOf } from './job-record';

const places = [{ id: 'L1', name: 'Main Street' }];
const posting = (more: Partial<JobPosting>): JobPosting => ({
  id: 'P1',
  details: { title: 'Baker', type: 'FULL_TIME', description: '', locationId: 'L1' },
  stages: [],
  state: 'ACTIVE',
  phase: 'PUBLISHED',
  created: '2026-12-01T00:00:00Z',
  creatorGuid: 'G1',
  ...more,
});

test.each([
  ['ACTIVE', 'PUBLISHED', 'ACTIVE', 'PUBLISHED'],
  ['closed', 'PUBLISHED', 'closed', 'CLOSED'],
  ['CLOSED', 'DRAFT', 'DRAFT', 'DRAFT'],
  ['CLOSED', 'PUBLICATION_FAILED', 'CLOSED', 'PUBLICATION_FAILED'],
])(
  'A job with the state %s and the phase %s has the status %s and is shown as %s',
  (state, phase, status, statusKey) => {
    expect(rowOf(posting({ state, phase }), places)).toMatchObject({ status, statusKey });
  },
);

test('Hiring managers are read from both formats and keep all their data when they are saved', () => {
  const known = { ueid: 'W1', displayText: 'Ana M. Ruiz', initials: 'AR', photoId: 'F1' };
  expect(managersIn([known, { id: 'W2', name: 'Bo' }])).toEqual([
    known,
    { id: 'W2', name: 'Bo', ueid: 'W2', displayText: 'Bo', initials: 'B' },
  ]);
});

test('A job shows its location, known job boards and, unless it is a draft, its number of candidates', () => {
  const boards = { CORKBOARD: { selected: true }, INDEED: { selected: true } };
  const known = posting({ boards });
  expect(rowOf(known, places, {})).toMatchObject({
    locationDetails: { name: 'Main Street' },
    boards: { INDEED: { selected: true, label: 'Indeed' } },
    candidateCount: { total: 0, unviewed: 0 },
  });
  expect(Object.keys(rowOf(known, places).boards)).toEqual(['INDEED']);
  expect(rowOf(known, []).locationDetails).toEqual({ id: '', name: '' });
  expect(
    rowOf({ id: 'P2', state: 'ACTIVE', phase: 'PUBLISHED' } as JobPosting, places),
  ).toMatchObject({ stages: [], boards: {} });
  expect(
    rowOf(posting({ phase: 'DRAFT' }), places, { P1: { total: 3, unviewed: 1 } }).candidateCount,
  ).toBeUndefined();
});
