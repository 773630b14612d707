import { strFromU8 } from 'fflate';
import { expect, test } from 'vitest';
import { cellsOf } from './cells';
import { csv } from './files';

test('a spreadsheet runs nothing that people have written, and names, phone numbers and amounts stay as they are', () => {
  const cells = ['=HYPERLINK("https://example.com")', '@home', '+cmd|x', 'O’Neil, "Jo"', '+1 614-555-0123', '-12.50', '–', '-'];
  const written = cellsOf(strFromU8(csv({ title: '', columns: ['Name'], rows: cells.map((cell) => [cell]) })));
  expect(written.slice(1).flat()).toEqual([...cells.slice(0, 3).map((cell) => `'${cell}`), ...cells.slice(3)]);
});
