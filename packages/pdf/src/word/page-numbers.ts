import type { Piece } from './pieces';

/**
 * Placeholders for the page number and the number of pages, by the names of the fields in Word. No
 * text contains these characters.
 */
const signs: Record<string, string> = { PAGE: '\ue000', NUMPAGES: '\ue001' };

/**
 * Replaces page numbers with placeholders until the pages are known. Word stores only the number
 * that it displayed last, which is the same on all pages. Returns whether there are any.
 */
export function markPageNumbers(file: XMLDocument): boolean {
  let areThere = false;
  for (const field of file.querySelectorAll('fldSimple, instrText')) {
    const [name = ''] = /\w+/.exec(field.getAttribute('w:instr') ?? field.textContent) ?? [];
    const sign = signs[name.toUpperCase()];
    if (!sign) continue;
    const [first, ...others] = writtenIn(field);
    if (first) first.textContent = sign;
    for (const other of others) other.textContent = '';
    areThere = true;
  }
  return areThere;
}

/**
 * The other kind of field has no element around it: its text ends at the run that contains the
 * "end" mark.
 */
function writtenIn(field: Element): Element[] {
  if (field.localName === 'fldSimple') return [...field.querySelectorAll('t')];
  const found: Element[] = [];
  let run = field.parentElement?.nextElementSibling;
  for (; run && !run.querySelector('fldChar[*|fldCharType="end"]'); run = run.nextElementSibling)
    found.push(...run.querySelectorAll('t'));
  return found;
}

export const withPageNumbers = (pieces: readonly Piece[], page: number, count: number): Piece[] =>
  pieces.map((piece) =>
    piece.kind === 'words'
      ? {
          ...piece,
          text: piece.text
            .replace(signs['PAGE']!, `${page}`)
            .replace(signs['NUMPAGES']!, `${count}`),
        }
      : piece,
  );
