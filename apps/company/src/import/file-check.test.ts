import { RestOperationError } from '@vandrel/framework/errors';
import { expect, test } from 'vitest';
import { faultsOfFile, faultsOfRejection } from './file-check';

const maxBytes = 15 * 1024 * 1024;
const nameOfLength = (length: number) => `${'a'.repeat(length - 4)}.csv`;

test.each([
  [nameOfLength(100), maxBytes, []],
  [nameOfLength(101), maxBytes, ['longName']],
  ['Shops.XLSX', maxBytes + 1, ['tooLarge']],
  [`<${'a'.repeat(101)}`, maxBytes + 1, ['wrongType', 'wrongName', 'longName', 'tooLarge']],
])('The file %s with %i bytes has the errors %j', (name, size, errors) => {
  const captions = faultsOfFile({ name, size }).map(({ caption }) => caption);
  expect(captions).toEqual(errors.map((error) => `company.imports.${error}`));
});

const messagesFor = (data: unknown) => {
  const causedBy = { status: 422, data, headers: {}, xhrStatus: 'complete' } as const;
  const faults = faultsOfRejection(new RestOperationError('', { causedBy }));
  return faults.map(({ message }) => message);
};
const validationErrors = (...failedValidations: unknown[]) => ({
  errors: [{ code: 'ValidationErrors', detail: { failedValidations } }],
});

test('A rejected file shows each error once, and a general message for unknown errors', () => {
  const generalMessage = 'company.imports.failedText';
  for (const unknown of ['', {}, { errors: [{ code: 'Other' }] }, validationErrors()])
    expect(messagesFor(unknown)).toEqual([generalMessage]);
  const errors = validationErrors({ code: 'NO_ROWS' }, { code: 'NO_ROWS' }, { code: 'NEW' });
  expect(messagesFor(errors)).toEqual(['company.imports.noRowsText', generalMessage]);
});
