import { expect, test } from 'vitest';
import { editedValue, type FieldDependencies } from './edited-value';

const storedRecord = {
  from: '2027-01-12',
  to: '2027-01-15',
  pay: '',
  state: 'OH',
  city: 'Columbus',
};
const rules: FieldDependencies<typeof storedRecord> = {
  proposed: ({ from, to }) => ({ to: from, pay: to }),
  ruledOut: ({ state, city }) => (state === 'TX' && city === 'Columbus' ? { city: '' } : {}),
};

/** Returns what the form contains after these changes were entered one after the other. */
function after(...changes: Partial<typeof storedRecord>[]) {
  const entered: Partial<typeof storedRecord> = {};
  return changes
    .map((change) => editedValue(storedRecord, Object.assign(entered, change), change, rules))
    .at(-1);
}

test('The same final input gives the same record, in whatever order the fields were edited', () => {
  const [from, pay, state, slip] = [
    { from: '2027-01-13' },
    { pay: '2027-01-20' },
    { state: 'OH' },
    { state: 'TX' },
  ];
  const expected = { ...storedRecord, ...from, to: from.from, ...pay };
  for (const order of [
    [from, pay, slip, state],
    [slip, pay, state, from],
    [{ from: '' }, slip, { pay: '' }, state, from, pay],
  ])
    expect(after(...order)).toEqual(expected);
  expect(after(slip)).toMatchObject({ city: '', to: storedRecord.to });
});
