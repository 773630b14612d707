import { expect, test } from 'vitest';
import type { ImportErrorRow, ImportField, ImportFile } from '../data/assessments';
import { faultsIn } from './faults';

const validRow = {
  employeeId: '101',
  reviewDate: '3/15/2024',
  reviewerType: 'Manager',
  score: '4',
  reviewerId: '105',
};
function row(rowNumber: number, wrong: Partial<Record<ImportField, string>>): ImportErrorRow {
  const valid = Object.fromEntries(
    Object.keys(validRow).map((field) => [`${field}Valid`, !(field in wrong)]),
  );
  return { rowNumber, ...validRow, ...wrong, ...valid } as ImportErrorRow;
}
const file = (...errorRecords: ImportErrorRow[]): ImportFile => ({
  id: 1,
  name: '',
  status: 'PendingApproval',
  validRecordCount: 0,
  errorRecordCount: 0,
  errorRecords,
});
const faultsInLatestFile = (...rows: ImportErrorRow[]) =>
  faultsIn({
    reviewTypes: { Manager: 5, Self: 3 },
    imports: [file(row(9, { score: '' })), file(...rows)],
  });

test.each<[string, ImportErrorRow, string[]]>([
  [
    'a score isn’t checked if the reviewer type is invalid',
    row(2, { reviewerType: 'Boss', score: '9' }),
    ['reviewerType'],
  ],
  [
    'a self-review needs no reviewer ID',
    row(2, { reviewerType: 'self ', reviewerId: '' }),
    ['reviewerType'],
  ],
  [
    'the cells are in the order of the columns',
    row(2, { reviewerId: 'x', employeeId: '' }),
    ['employeeId', 'reviewerId'],
  ],
])('Lists the invalid cells of a row: %s', (_, wrong, fields) => {
  expect(faultsInLatestFile(wrong).map(({ fieldId }) => fieldId)).toEqual(fields);
});

test('Invalid cells are listed in row order, with the highest allowed score', () => {
  const cells = faultsInLatestFile(row(4, { score: '9' }), {
    ...row(3, { score: ' ' }),
    worker: { familyName: 'Haas', givenName: 'Luca' },
  });
  expect(
    cells.map(({ rowNumber, employee, data, highest }) => [rowNumber, employee, data, highest]),
  ).toEqual([
    [3, 'Haas, Luca', '', undefined],
    [4, '', '9', 5],
  ]);
});
