import { expect, test, vi } from 'vitest';
import { actionOf } from './asked-action';
import { dayIn } from './days';
import type { WorkerDocumentRecord } from './records';
import { documentStatusOf } from './status';

test.each([
  [{ eSign: true, acknowledge: true }, 'E_SIGNATURE'],
  [{ eSign: true, acknowledge: true, isFillable: true }, 'ACKNOWLEDGE'],
  [{ eSign: true, isFillable: true }, 'FILLABLE_ESIGN'],
  [{ isFillable: true, companyDocumentRequest: true }, 'FILLABLE_FORM'],
  [{ companyDocumentRequest: true }, 'UPLOAD_REQUEST'],
  [{}, 'NONE'],
])('A document with %j needs the action %s', (flags, action) => {
  expect(actionOf(flags)).toBe(action);
});

const now = Date.parse('2026-12-10T12:00:00Z');
const requested = (ackDaysUntilDue: number) => ({
  acknowledge: true,
  isNeedsAttn: true,
  ackRequestDate: '2026-12-01T15:00:00Z',
  ackDaysUntilDue,
});
const until = (day: string) => ({ expirationDate: `${day}T00:00:00Z` });

test.each<[Partial<WorkerDocumentRecord>, ReturnType<typeof documentStatusOf>]>([
  [
    { ...until('2026-12-09'), ackDate: '2026-12-02T15:00:00Z' },
    { text: 'expired', day: '2026-12-09' },
  ],
  [
    { eSign: true, ackDate: '2026-12-02T15:00:00Z' },
    { text: 'signed', day: '2026-12-02' },
  ],
  [
    { ...requested(14), ackDate: '2026-12-02T15:00:00Z' },
    { text: 'acknowledged', day: '2026-12-02' },
  ],
  [
    { isFillable: true, ackDate: '2026-12-02T15:00:00Z' },
    { text: 'completed', day: '2026-12-02' },
  ],
  [requested(8), { text: 'overdue', day: '2026-12-09' }],
  [requested(9), { text: 'due', day: '2026-12-10', urgency: 'imminent' }],
  // It was still the day before in America, but administrators see the same due day.
  [
    { ...requested(9), ackRequestDate: '2026-12-02T01:00:00Z' },
    { text: 'due', day: '2026-12-11', urgency: 'imminent' },
  ],
  [requested(12), { text: 'due', day: '2026-12-13', urgency: 'soon' }],
  [requested(17), { text: 'due', day: '2026-12-18', urgency: undefined }],
  [
    { ...requested(0), ...until('2026-12-15') },
    { text: 'expiring', day: '2026-12-15', urgency: 'soon' },
  ],
  [requested(0), {}],
  [
    { ...until('9999-12-31'), type: 'COMPANY', startDate: '1970-01-01T00:00:00Z' },
    { text: 'shared', day: '2026-11-30' },
  ],
  [{}, { text: 'added', day: '2026-11-30' }],
])('Shows the status and date of the document %j', (document, status) => {
  const record = {
    type: 'WORKER',
    isNeedsAttn: false,
    createdOn: '2026-11-30T15:00:00Z',
    ...document,
  } as WorkerDocumentRecord;
  expect(documentStatusOf(record, now)).toEqual(status);
});

test('A document that is due today becomes overdue at midnight in the reader’s time zone', () => {
  vi.stubEnv('TZ', 'America/New_York');
  const due = { ...requested(9), createdOn: '2026-11-30T15:00:00Z' } as WorkerDocumentRecord;
  const statusAt = (moment: string) => documentStatusOf(due, Date.parse(moment)).text;
  expect(statusAt('2026-12-11T04:00:00Z')).toBe('due');
  expect(statusAt('2026-12-11T06:00:00Z')).toBe('overdue');
});

test('A date sent as a timestamp is the same in every time zone, and extreme dates count as none', () => {
  expect(dayIn('2026-12-10T00:00:00.000Z')).toBe('2026-12-10');
  for (const extreme of ['1970-01-01T00:00:00Z', '4712-12-31T00:00:00Z', '9999-12-31T00:00:00Z'])
    expect(dayIn(extreme)).toBeUndefined();
  expect(dayIn(null)).toBeUndefined();
});
