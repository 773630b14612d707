import { expect, test } from 'vitest';
import { readPickedFiles } from './process';

const MB = 1024 * 1024;
const file = (size: number, name = 'a.pdf', type = '') =>
  new File([new Uint8Array(size)], name, { type });

test.each([
  ['the second of one', [file(1), file(1)], { maxCount: 1 }, ['', 'Number of files allowed: 1']],
  [
    'all of a batch that is too large',
    [file(2 * MB), file(2 * MB), file(2 * MB)],
    { maxTotalSize: 5 },
    Array(3).fill('More than 5 MB in total'),
  ],
  [
    'one byte too many',
    [file(MB), file(MB + 1)],
    { maxEachSize: 1 },
    ['', 'The file is larger than 1 MB'],
  ],
  [
    'the type',
    [file(1, 'A.PDF'), file(1, 'a.csv', 'application/pdf')],
    { accept: '.doc, application/pdf' },
    ['', 'This type of file cannot be used here'],
  ],
  [
    'a kind of type',
    [file(1, 'a.png'), file(1, 'a.heic', 'image/heic'), file(1, 'a', 'text/plain')],
    { accept: 'image/*' },
    ['', '', 'This type of file cannot be used here'],
  ],
  [
    'everything',
    [file(1), file(3 * MB, 'a.exe')],
    { accept: 'text/csv', maxEachSize: 1, maxTotalSize: 2, maxCount: 1 },
    [
      'More than 2 MB in total, This type of file cannot be used here',
      'Number of files allowed: 1, More than 2 MB in total, The file is larger than 1 MB, This type of file cannot be used here',
    ],
  ],
])('Chosen files get an error for %s', async (_, files, limits, expected) => {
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
