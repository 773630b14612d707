import type { Piece } from './pieces';

/** By Word's names of their fields. No text has them. */
const signs: Record<string, string> = { PAGE: '\ue000', NUMPAGES: '\ue001' };

/** What Word has written there last is the same on every page: signs stand for it until the pages are known. Tells whether there are any. */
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

/** The other kind of field ends some runs later. */
function writtenIn(field: Element): Element[] {
  if (field.localName === 'fldSimple') return [...field.querySelectorAll('t')];
  const found: Element[] = [];
  let run = field.parentElement?.nextElementSibling;
  for (; run && !run.querySelector('fldChar[*|fldCharType="end"]'); run = run.nextElementSibling) found.push(...run.querySelectorAll('t'));
  return found;
}

export const withPageNumbers = (pieces: readonly Piece[], page: number, count: number): Piece[] =>
  pieces.map((piece) =>
    piece.kind === 'words'
      ? { ...piece, text: piece.text.replace(signs['PAGE']!, `${page}`).replace(signs['NUMPAGES']!, `${count}`) }
      : piece,
  );
