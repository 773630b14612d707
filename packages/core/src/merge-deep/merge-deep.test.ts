/*
 * Checks the merged result, and which objects in it are copies and which are the originals. The
 * cases cover precedence, lists, undefined values, cycles and values that aren't plain data.
 */
import { expect, test } from 'vitest';
import { mergeDeep } from './merge-deep';

test.each([
  [
    'later values replace earlier ones',
    [{ a: 1, b: { c: 2, d: 3 } }, { b: { c: 4 } }],
    { a: 1, b: { c: 4, d: 3 } },
  ],
  ['a list replaces a list', [{ tags: ['a', 'b'] }, { tags: ['c'] }], { tags: ['c'] }],
  [
    'undefined replaces nothing',
    [{ a: 1 }, undefined, { a: undefined, b: null }],
    { a: 1, b: null },
  ],
])('Merges records deeply: %s', (_, records, expected) => {
  expect(mergeDeep(...records)).toEqual(expected);
});

test('Merges objects that contain themselves or appear twice', () => {
  const site = { name: 'North' };
  const worker: Record<string, unknown> = { home: site, work: site, tasks: [] };
  Object.assign(worker, { self: worker, tasks: [{ of: worker }] });
  // `home` and `work` are the same object in `worker`, but each must be merged into its own
  // target. Reusing the first copy for both would lose one of the floors.
  const copy: Record<string, any> = mergeDeep({ home: { floor: 1 }, work: { floor: 2 } }, worker);
  expect(copy).toMatchObject({
    home: { name: 'North', floor: 1 },
    work: { name: 'North', floor: 2 },
  });
  expect(copy['self']).toBe(copy);
  expect(copy['tasks'][0].of).toBe(copy);
});

test('Copies plain data, but keeps files, forms and functions as the same objects', () => {
  const record = {
    rows: [{ hours: 8 }],
    file: new Blob(['x']),
    form: new FormData(),
    done: () => 1,
  };
  const copy = mergeDeep(record);
  // If the copy shared its rows with the record, this change would show up there too.
  copy.rows[0]!.hours = 0;
  expect(record.rows).toEqual([{ hours: 8 }]);
  expect(copy.file).toEqual(record.file);
  expect(copy.form).toEqual(record.form);
  expect(copy.done).toEqual(record.done);
  expect(copy.file).toBe(record.file);
});
