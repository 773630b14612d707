import type { Piece } from './pieces';

/**
 * Placeholders for the page number and the number of pages, by the names of the fields in Word. No
 * text contains these characters.
 */
const placeholders = { PAGE: '\ue000', NUMPAGES: '\ue001' };

/**
 * Replaces page numbers with placeholders until the pages are known. Word stores only the number
 * that it displayed last, which is the same on all pages.
 */
export function markPageNumbers(file: XMLDocument): void {
  for (const field of file.querySelectorAll('fldSimple, instrText')) {
    const [name = ''] = /\w+/.exec(field.getAttribute('w:instr') ?? field.textContent) ?? [];
    const fieldName = name.toUpperCase();
    if (fieldName !== 'PAGE' && fieldName !== 'NUMPAGES') continue;
    const [first, ...others] = textsIn(field);
    if (first) first.textContent = placeholders[fieldName];
    for (const other of others) other.textContent = '';
  }
}

/**
 * Returns the text elements of a field. One kind of field has no element around it: its text ends
 * at the run that contains the "end" mark.
 */
function textsIn(field: Element): Element[] {
  if (field.localName === 'fldSimple') return [...field.querySelectorAll('t')];
  const found: Element[] = [];
  let run = field.parentElement?.nextElementSibling;
  for (; run && !run.querySelector('fldChar[*|fldCharType="end"]'); run = run.nextElementSibling)
    found.push(...run.querySelectorAll('t'));
  return found;
}

export const withPageNumbers = (pieces: readonly Piece[], page: number, count: number): Piece[] =>
  pieces.map((piece) => {
    if (piece.kind !== 'words') return piece;
    const text = piece.text
      .replace(placeholders.PAGE, `${page}`)
      .replace(placeholders.NUMPAGES, `${count}`);
    return { ...piece, text };
  });
