import { escape as escapeMarkup } from 'es-toolkit';

/** A report before it is known in which form somebody wants it. */
export interface Sheet {
  title: string;
  rows: readonly (readonly string[])[];
}

const encode = (text: string) => new TextEncoder().encode(text);
/** A PDF's own fonts know no more than this. */
const latin = (text: string) => text.normalize('NFC').replace(/[^\x20-\x7e\xa0-\xff]/g, '?');

export function pdf({ title, rows }: Sheet): Uint8Array {
  const escaped = (text: string) => latin(text).replace(/[\\()]/g, '\\$&');
  const columns = (row: readonly string[], y: number) => row.map((cell, at) => `1 0 0 1 ${50 + at * 130} ${y} Tm (${escaped(cell)}) Tj`);
  const lines = rows.flatMap((row, at) => columns(row, 730 - at * 16));
  const stream = `BT /F1 16 Tf 1 0 0 1 50 760 Tm (${escaped(title)}) Tj /F1 10 Tf ${lines.join(' ')} ET`;
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 612 792] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${stream.length} >>\nstream\n${stream}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding >>',
  ];
  let text = '%PDF-1.4\n';
  const offsets = objects.map((object, at) => {
    const offset = text.length;
    text += `${at + 1} 0 obj\n${object}\nendobj\n`;
    return `${`${offset}`.padStart(10, '0')} 00000 n \n`;
  });
  const size = objects.length + 1;
  text += `xref\n0 ${size}\n0000000000 65535 f \n${offsets.join('')}trailer\n<< /Size ${size} /Root 1 0 R >>\nstartxref\n${text.length}\n%%EOF`;
  return Uint8Array.from(text, (character) => character.charCodeAt(0));
}

export const csv = ({ rows }: Sheet): Uint8Array =>
  encode(rows.map((row) => row.map((cell) => `"${cell.replaceAll('"', '""')}"`).join()).join('\r\n'));

export function xlsx({ rows }: Sheet): Uint8Array {
  const head = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';
  const main = 'http://schemas.openxmlformats.org/spreadsheetml/2006/main';
  const relations = 'http://schemas.openxmlformats.org/package/2006/relationships';
  const office = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships';
  const types = 'application/vnd.openxmlformats-officedocument.spreadsheetml';
  const cell = (text: string) => `<c t="inlineStr"><is><t>${escapeMarkup(text)}</t></is></c>`;
  const relation = (type: string, target: string) =>
    `${head}<Relationships xmlns="${relations}"><Relationship Id="rId1" Type="${office}/${type}" Target="${target}"/></Relationships>`;
  return zip({
    '[Content_Types].xml': encode(
      `${head}<Types xmlns="http://schemas.openxmlformats.org/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/xl/workbook.xml" ContentType="${types}.sheet.main+xml"/><Override PartName="/xl/worksheets/sheet1.xml" ContentType="${types}.worksheet+xml"/></Types>`,
    ),
    '_rels/.rels': encode(relation('officeDocument', 'xl/workbook.xml')),
    'xl/workbook.xml': encode(
      `${head}<workbook xmlns="${main}" xmlns:r="${office}"><sheets><sheet name="Report" sheetId="1" r:id="rId1"/></sheets></workbook>`,
    ),
    'xl/_rels/workbook.xml.rels': encode(relation('worksheet', 'worksheets/sheet1.xml')),
    'xl/worksheets/sheet1.xml': encode(
      `${head}<worksheet xmlns="${main}"><sheetData>${rows.map((row) => `<row>${row.map(cell).join('')}</row>`).join('')}</sheetData></worksheet>`,
    ),
  });
}

function checksum(bytes: Uint8Array): number {
  let crc = -1;
  for (const byte of bytes) {
    crc ^= byte;
    for (let bit = 0; bit < 8; bit += 1) crc = (crc >>> 1) ^ (crc & 1 ? 0xedb88320 : 0);
  }
  return ~crc >>> 0;
}

/** As an archive has them: each in two or four bytes, the lowest first. */
const numbers = (...values: readonly [size: 2 | 4, value: number][]) =>
  values.flatMap(([size, value]) => Array.from({ length: size }, (_, at) => (value >>> (8 * at)) & 255));

/** An archive of the files as they are. */
export function zip(files: Readonly<Record<string, Uint8Array>>): Uint8Array {
  const [archive, directory]: [number[], number[]] = [[], []];
  /** The first that an archive knows. */
  const day = (1 << 5) | 1;
  for (const [name, content] of Object.entries(files)) {
    const encodedName = encode(name);
    const { length } = content;
    const common = numbers(
      [2, 20],
      [2, 1 << 11],
      [2, 0],
      [2, 0],
      [2, day],
      [4, checksum(content)],
      [4, length],
      [4, length],
      [2, encodedName.length],
      [2, 0],
    );
    directory.push(
      ...numbers([4, 0x02014b50], [2, 20]),
      ...common,
      ...numbers([2, 0], [2, 0], [2, 0], [4, 0], [4, archive.length]),
      ...encodedName,
    );
    archive.push(...numbers([4, 0x04034b50]), ...common, ...encodedName, ...content);
  }
  const count = Object.keys(files).length;
  const end = numbers([4, 0x06054b50], [2, 0], [2, 0], [2, count], [2, count], [4, directory.length], [4, archive.length], [2, 0]);
  return Uint8Array.from([...archive, ...directory, ...end]);
}
