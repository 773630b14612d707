import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { expect, test, vi } from 'vitest';
import { RemoteOperationError } from '../errors/errors';
import { type RowFault, RowImport } from './row-import';

interface Hours {
  id: string;
  name: string;
  hours: string;
}
const file = new File(['…'], 'hours.csv');
const rows: Hours[] = [
  { id: '1', name: 'Ana', hours: '8' },
  { id: '2', name: 'Ben', hours: '4O' },
  { id: '3', name: 'Ben', hours: '6' },
];
const check = ({ name, hours }: Hours, all: readonly Hours[]): RowFault[] => [
  ...(Number.isNaN(Number(hours)) ? [{ field: 'hours', text: 'no number' }] : []),
  ...(all.filter((one) => one.name === name).length > 1 ? [{ field: 'name', text: 'twice' }] : []),
];

function importing(
  save: (rows: readonly Hours[]) => Promise<ReadonlyMap<Hours, readonly RowFault[]>>,
  read = async () => rows,
) {
  return new RowImport<Hours>({ key: ({ id }) => id, read, check, save, size: 1 });
}
const offline = () => new RemoteOperationError('Offline', { cause: { status: 0 } });
const refused = () => new RemoteOperationError('Locked', { cause: { status: 423 } });

test('Corrected rows are checked against each other, and saved rows aren’t sent again', async () => {
  const sentRows: string[] = [];
  const answers: (() => Map<Hours, RowFault[]>)[] = [];
  const hours = importing(async ([row]) => {
    sentRows.push(`${row!.name} ${row!.hours}`);
    const answer = answers.shift();
    return answer ? answer() : new Map();
  });
  await hours.read(file);
  const rowOf = (id: string) => hours.rows.find(({ key }) => key === id)!;
  const [ana, ben, other] = [rowOf('1'), rowOf('2'), rowOf('3')];
  expect(hours.rows.map(({ faults }) => faults.map(({ text }) => text))).toEqual([
    [],
    ['no number', 'twice'],
    ['twice'],
  ]);
  ben.change({ ...ben.value, hours: '40' });
  other.leaveOut();
  expect(hours.faulty).toEqual([]);
  expect(hours.check(other, other.value)).toHaveLength(1);
  other.change({ ...other.value, name: 'Cara' });
  expect(hours.includedRows.length).toBe(3);

  const fail = (error: Error) => () => {
    throw error;
  };
  answers.push(() => new Map(), fail(offline()));
  await expect(hours.save()).rejects.toThrow('Offline');
  // This row may have been saved. If it could now be changed to another employee, both would get
  // its hours.
  ben.change({ ...ben.value, name: 'Dora' });
  expect(ana.state).toBe('saved');
  expect(ben.state).toBe('sent');
  expect(other.state).toBe('open');
  expect(ben.value.name).toBe('Ben');

  answers.push(fail(refused()));
  await expect(hours.save()).rejects.toThrow('Locked');
  // The refusal is about this try. The earlier one may still have saved the row.
  expect(ben.state).toBe('sent');
  expect(other.state).toBe('open');
  answers.push(() => new Map([[ben.value, [{ text: 'too much' }]]]));
  await hours.save();
  expect(hours.faulty).toEqual([ben]);
  expect(ben.refusals[0]!.text).toBe('too much');
  expect(other.state).toBe('saved');
  ben.change({ ...ben.value, hours: '30' });
  await Promise.all([hours.save(), hours.save()]);
  expect(hours.unsaved).toEqual([]);
  expect(sentRows).toEqual(['Ana 8', 'Ben 40', 'Ben 40', 'Ben 40', 'Cara 6', 'Ben 30']);
});

test('A file that the service stores is saved with one request, even if it has no errors', async () => {
  for (const faulty of [[], rows]) {
    const save = vi.fn(async (_rows: readonly Hours[]) => new Map());
    const hours = new RowImport<Hours>({
      key: ({ id }) => id,
      read: async () => faulty,
      check: () => [],
      save,
      size: 'file',
    });
    await hours.save();
    await hours.read(file);
    expect(hours.isUnsaved).toBe(true);
    await hours.save();
    await hours.save();
    expect(save.mock.calls).toEqual([[faulty]]);
    expect(hours.isUnsaved).toBe(false);
  }
});

test('A file that can’t be read can be retried, and a late result for a replaced file is ignored', async () => {
  const late = promiseWithResolvers<Hours[]>();
  const read = vi
    .fn<() => Promise<Hours[]>>()
    .mockRejectedValueOnce(offline())
    .mockResolvedValueOnce(rows)
    .mockReturnValueOnce(late.promise);
  const hours = importing(async () => new Map(), read);
  await hours.read(file);
  expect(hours.state).toBe('failed');
  expect(hours.retries).toBe(0);
  await hours.retry();
  expect(hours.state).toBe('read');
  expect(hours.retries).toBe(1);
  expect(hours.rows).toHaveLength(3);
  const other = hours.read(new File([], 'other.csv'));
  hours.cancel();
  late.resolve([]);
  await other;
  expect(hours.state).toBe('read');
  expect(hours.rows).toHaveLength(3);
  expect(hours.file?.name).toBe('hours.csv');
});
