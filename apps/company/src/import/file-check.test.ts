import { RestOperationError } from '@vandrel/framework/errors';
import { expect, test } from 'vitest';
import { faultsOfFile, faultsOfRejection } from './file-check';

const largest = 15 * 1024 * 1024;
const long = (length: number) => `${'a'.repeat(length - 4)}.csv`;

test.each([
  [long(100), largest, []],
  [long(101), largest, ['longName']],
  ['Shops.XLSX', largest + 1, ['tooLarge']],
  [`<${'a'.repeat(101)}`, largest + 1, ['wrongType', 'wrongName', 'longName', 'tooLarge']],
])('The file %s with %i bytes has the errors %j', (name, size, expected) => {
  expect(faultsOfFile({ name, size }).map(({ caption }) => caption)).toEqual(
    expected.map((one) => `company.imports.${one}`),
  );
});

const rejection = (data: unknown) =>
  faultsOfRejection(
    new RestOperationError('', {
      causedBy: { status: 422, data, headers: {}, xhrStatus: 'complete' },
    }),
  ).map(({ message }) => message);
const validations = (...failedValidations: unknown[]) => ({
  errors: [{ code: 'ValidationErrors', detail: { failedValidations } }],
});

test('A rejected file shows each error once, and a general message for unknown errors', () => {
  const failed = ['company.imports.failedText'];
  for (const silent of ['', {}, { errors: [{ code: 'Other' }] }, validations()])
    expect(rejection(silent)).toEqual(failed);
  expect(rejection(validations({ code: 'NO_ROWS' }, { code: 'NO_ROWS' }, { code: 'NEW' }))).toEqual(
    ['company.imports.noRowsText', ...failed],
  );
});
