import { expect, test, vi } from 'vitest';
import { create, type TrackingRecord } from '../trackers/trackers';
import { withReplacement, withTimingTree } from './tracker-wrappers';

test.each([
  [false, { label: 'of # and #', data: { 'n-#': ['#', { '#': 1, at: new Date(0) }] } }],
  [true, { label: 'of Ann and Ann', data: { 'n-#': ['Ann', { '#': 1, at: new Date(0) }] } }],
])('Replaces private text in a copy of the record (names only: %s)', (namesOnly, expected) => {
  const subscriber = vi.fn((_record: object, ..._rest: unknown[]) => 'result');
  const record = Object.freeze({
    label: 'of Ann and Ann',
    data: { 'n-Ann': ['Ann', { Ann: 1, at: new Date(0) }] },
  });
  const rules = [
    [/[A-Z]nn/, 'name'],
    ['name', '#'],
  ] as const;
  expect(withReplacement(subscriber, rules, namesOnly)(record, 2)).toBe('result');
  expect(subscriber).toHaveBeenCalledWith(expected, 2);
  expect(record.data['n-Ann'][0]).toBe('Ann');
});

test('A timer’s record contains the nested timers that stopped before it', () => {
  const records: TrackingRecord[] = [];
  const [stop, nest] = withTimingTree(create((record) => records.push(record))).start('page');
  const [stopList, nestInList] = nest('list');
  const [stopLate] = nest('late');
  nestInList('row')[0]({ id: 1 });
  stopList();
  stopList();
  stop({ rows: 1 });
  stopLate();
  const row = { label: 'row', count: 1, data: { children: [], id: 1 } };
  const list = { label: 'list', data: { children: [row] } };
  expect(records).toHaveLength(1);
  expect(records[0]).toMatchObject({
    type: 'timer',
    label: 'page',
    data: {
      rows: 1,
      children: [
        { ...list, count: 1 },
        { ...list, count: 2 },
      ],
    },
  });
});
