import { BigDecimal } from '@vandrel/framework/big-decimal';
import { xlsx } from '@vandrel/framework/spreadsheet';
import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate';
import { expect, test } from 'vitest';
import { filledCsvLinesOf } from './cells';
import { csvFileOf } from './files';
import { formulaCellsIn, tableRowsIn } from './tables';

test('Exported text can’t run as a formula, and phone numbers and amounts stay unchanged', () => {
  const cells = [
    '=HYPERLINK("https://example.com")',
    '@home',
    '+cmd|x',
    'O’Neil, "Jo"',
    '+1 614-555-0123',
    '-12.50',
    '–',
    '-',
  ];
  const written = filledCsvLinesOf(
    strFromU8(csvFileOf({ title: '', columns: ['Name'], rows: cells.map((cell) => [cell]) })),
  );
  expect(written.slice(1).flat()).toEqual([
    ...cells.slice(0, 3).map((cell) => `'${cell}`),
    ...cells.slice(3),
  ]);
});

test('Dates are exported as real spreadsheet dates and read back unchanged', async () => {
  const sheet = {
    title: '',
    columns: ['Name', 'Hired'],
    rows: [
      ['Jo', '2026-02-28'],
      ['Ed, since 2026-03-01', '1999-12-31'],
    ],
  };
  const parts = unzipSync(xlsx(sheet));
  expect(strFromU8(parts['xl/worksheets/sheet1.xml']!)).toContain('<v>46081</v>');
  expect(await tableRowsIn(new File([xlsx(sheet)], 'hired.xlsx'))).toEqual([
    sheet.columns,
    ...sheet.rows,
  ]);
});

test('Dates are read correctly from a workbook that counts days from 1904', async () => {
  const parts = unzipSync(xlsx({ columns: ['Born'], rows: [['1990-03-04']] }));
  const about = strFromU8(parts['xl/workbook.xml']!);
  for (const said of ['1', 'true']) {
    parts['xl/workbook.xml'] = strToU8(
      about.replace('<sheets>', `<workbookPr date1904="${said}"/><sheets>`),
    );
    expect(await tableRowsIn(new File([zipSync(parts)], 'born.xlsx'))).toEqual([
      ['Born'],
      ['1994-03-05'],
    ]);
  }
});

test('A workbook is read from its first visible sheet, not from a hidden one', async () => {
  const [hidden, seen] = ['Last month', 'This month'].map((name) =>
    unzipSync(xlsx({ columns: [name], rows: [] })),
  );
  const sheets =
    '<sheet name="A" sheetId="1" state="hidden" r:id="rId1"/><sheet name="B" sheetId="2" state="visible" r:id="rId9"/>';
  const alter = (part: string, from: RegExp, to: string) => {
    hidden![part] = strToU8(strFromU8(hidden![part]!).replace(from, to));
  };
  alter('xl/workbook.xml', /<sheet .*?\/>/, sheets);
  const type = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships/worksheet';
  alter(
    'xl/_rels/workbook.xml.rels',
    /<\/Rel/,
    `<Relationship Id="rId9" Type="${type}" Target="worksheets/sheet2.xml"/></Rel`,
  );
  hidden!['xl/worksheets/sheet2.xml'] = seen!['xl/worksheets/sheet1.xml']!;
  expect(await tableRowsIn(new File([zipSync(hidden!)], 'hours.xlsx'))).toEqual([['This month']]);

  // Only formulas on the first sheet are found.
  alter('xl/worksheets/sheet1.xml', /<c r="A1".*?<\/c>/, '<c r="A1"><f>1+1</f><v>2</v></c>');
  expect(formulaCellsIn(hidden!)).toEqual([]);
  alter('xl/worksheets/sheet2.xml', /<c r="A1".*?<\/c>/, '<c r="A1"><f>1+1</f><v>2</v></c>');
  expect(formulaCellsIn(hidden!)).toEqual(['A1']);
});

test('A workbook renamed to .csv is still read', async () => {
  expect(
    await tableRowsIn(new File([xlsx({ columns: ['Name'], rows: [['Zoë']] })], 'people.csv')),
  ).toEqual([['Name'], ['Zoë']]);
});

test('A table saved as Unicode text is read correctly', async () => {
  const units = Uint16Array.from('\ufeffName\tCity\r\nZoë\tPeñasco', (sign) => sign.charCodeAt(0));
  expect(await tableRowsIn(new File([units], 'people.csv'))).toEqual([
    ['Name', 'City'],
    ['Zoë', 'Peñasco'],
  ]);
});

test('A spreadsheet shows amounts with cents and counts without decimals', () => {
  const parts = unzipSync(
    xlsx({ columns: ['People', 'Gross'], rows: [[3, new BigDecimal('1698.90')]] }),
  );
  const styleOf = (place: string) =>
    new RegExp(`r="${place}"(?: s="(\\d)")?>`).exec(
      strFromU8(parts['xl/worksheets/sheet1.xml']!),
    )?.[1] ?? 0;
  const formats = [...strFromU8(parts['xl/styles.xml']!).matchAll(/<xf numFmtId="(\d+)"/g)].map(
    ([, id]) => Number(id),
  );
  expect(['A2', 'B2'].map((place) => formats[Number(styleOf(place))])).toEqual([0, 4]);
});
