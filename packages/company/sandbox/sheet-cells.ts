import { cellsOf } from '@vandrel/sandbox/cells';
import { strFromU8, unzipSync } from 'fflate';

const signs: Readonly<Record<string, string>> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'" };
const textIn = (markup: string): string =>
  [...markup.matchAll(/<t(?:\s[^>]*)?>([^<]*)<\/t>/g)]
    .map(([, text = '']) => text)
    .join('')
    .replace(/&(?:#(\d+)|#x([\da-f]+)|(\w+));/gi, (_, decimal, hex, name) =>
      name ? (signs[name] ?? '') : String.fromCodePoint(decimal ? Number(decimal) : Number.parseInt(hex, 16)),
    );
/** "AB12" is in the 28th column. */
const columnOf = (place: string): number =>
  [...place.replace(/\d/g, '')].reduce((sum, letter) => sum * 26 + letter.charCodeAt(0) - 64, 0) - 1;
const mostColumns = 200;

/** The first sheet of a workbook. */
function workbookCells(bytes: Uint8Array): string[][] {
  const files = unzipSync(bytes, { filter: ({ name }) => /^xl\/(sharedStrings|worksheets\/sheet1)\.xml$/.test(name) });
  const [shared = '', sheet = ''] = ['xl/sharedStrings.xml', 'xl/worksheets/sheet1.xml'].map(
    (name) => files[name] && strFromU8(files[name]),
  );
  const texts = [...shared.matchAll(/<si>(.*?)<\/si>/gs)].map(([, markup = '']) => textIn(markup));
  return [...sheet.matchAll(/<row[\s>].*?<\/row>/gs)]
    .map(([row]) => {
      const cells: string[] = [];
      for (const [, attributes = '', content = ''] of row.matchAll(/<c(\s[^>]*?)?(?:\/>|>(.*?)<\/c>)/gs)) {
        const [, place] = /\sr="([A-Z]+\d+)"/.exec(attributes) ?? [];
        const at = place ? columnOf(place) : cells.length;
        if (at >= mostColumns) continue;
        const value = /<v>([^<]*)<\/v>/.exec(content)?.[1] ?? '';
        while (cells.length < at) cells.push('');
        cells[at] = (/\st="s"/.test(attributes) ? (texts[Number(value)] ?? '') : value || textIn(content)).trim();
      }
      return cells;
    })
    .filter((cells) => cells.some(Boolean));
}

/** The lines of a table, as a spreadsheet or as text. Undefined for what is neither. */
export async function tableIn(file: File): Promise<string[][] | undefined> {
  const bytes = new Uint8Array(await file.arrayBuffer());
  if (!/\.xlsx$/i.test(file.name)) return cellsOf(new TextDecoder().decode(bytes));
  try {
    return workbookCells(bytes);
  } catch {
    return undefined;
  }
}
