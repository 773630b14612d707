import { expect, test } from 'vitest';
import { readPickedFiles } from './process';

const MB = 1024 * 1024;
const file = (size: number, name = 'a.pdf', type = '') =>
  new File([new Uint8Array(size)], name, { type });

test.each([
  {
    title: 'too many files',
    files: [file(1), file(1)],
    limits: { maxCount: 1 },
    expected: ['', 'Number of files allowed: 1'],
  },
  {
    title: 'too many bytes in total',
    files: [file(2 * MB), file(2 * MB), file(2 * MB)],
    limits: { maxTotalSize: 5 },
    expected: Array(3).fill('More than 5 MB in total'),
  },
  {
    title: 'one byte too many in a file',
    files: [file(MB), file(MB + 1)],
    limits: { maxEachSize: 1 },
    expected: ['', 'The file is larger than 1 MB'],
  },
  {
    title: 'a type that isn’t allowed',
    files: [file(1, 'A.PDF'), file(1, 'a.csv', 'application/pdf')],
    limits: { accept: '.doc, application/pdf' },
    expected: ['', 'This type of file cannot be used here'],
  },
  {
    title: 'a type that doesn’t match a wildcard',
    files: [file(1, 'a.png'), file(1, 'a.heic', 'image/heic'), file(1, 'a', 'text/plain')],
    limits: { accept: 'image/*' },
    expected: ['', '', 'This type of file cannot be used here'],
  },
  {
    title: 'several reasons at once',
    files: [file(1), file(3 * MB, 'a.exe')],
    limits: { accept: 'text/csv', maxEachSize: 1, maxTotalSize: 2, maxCount: 1 },
    expected: [
      'More than 2 MB in total, This type of file cannot be used here',
      'Number of files allowed: 1, More than 2 MB in total, The file is larger than 1 MB, This type of file cannot be used here',
    ],
  },
])('Chosen files get an error for $title', async ({ files, limits, expected }) => {
  const processed = await readPickedFiles(files, 'en', limits);
  expect(processed.map(({ name, size, type }) => [name, size, type])).toEqual(
    files.map(({ name, size, type }) => [name, size, type]),
  );
  expect(
    processed.map(({ notifications }) => notifications.map(({ caption }) => caption).join(', ')),
  ).toEqual(expected);
});

test('Errors name the allowed file types in the page’s language, and valid files are read', async () => {
  const [refused, passed] = await readPickedFiles(
    [file(1, 'a.zip'), new File(['é'], 'pin\u0303a.jpg')],
    'es',
    { accept: 'image/jpeg,image/png' },
  );
  expect(refused!.notifications).toEqual([
    {
      severity: 'error',
      caption: 'Este tipo de archivo no se puede usar aquí',
      message: 'Elija uno de estos tipos: JPEG, JPG, PNG',
    },
  ]);
  expect(passed!.name).toBe('pi\u00f1a.jpg');
  expect(new TextDecoder().decode(passed!.buffer)).toBe('é');
});
