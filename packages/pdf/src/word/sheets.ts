import { type Piece, piecesOf } from './pieces';

export interface DrawnPage {
  pieces: Piece[];
  width: number;
  height: number;
}
/**
 * Splits a section into pages, and adds its header and footer to each. From the second page on,
 * these come from `others`, a second drawing of the section.
 */
export function drawnPagesOf(section: HTMLElement, others = section): DrawnPage[] {
  const origin = section.getBoundingClientRect();
  const first = frameOf(section);
  const next = frameOf(others);
  const content = [...section.children].filter((one) => !one.matches('header, footer'));
  const pieces = content.flatMap((one) => piecesOf(one, origin));
  // A picture behind the text doesn't cause another page.
  const end = pieces.reduce(
    (most, piece) => Math.max(most, piece.y + (isFree(piece) ? 1 : piece.height)),
    first.top,
  );
  const sheets: DrawnPage[] = [];
  for (let from = first.top; from < end || from === first.top; ) {
    const { top, bottom, height, around } = sheets.length === 0 ? first : next;
    const to = endOfPage(pieces, from, from + bottom - top);
    const here = pieces
      .flatMap((piece) => within(piece, from, to))
      .map((piece) => ({ ...piece, y: piece.y - from + top }));
    sheets.push({ pieces: [...around, ...here], width: origin.width, height });
    from = to;
  }
  return sheets;
}

/**
 * The smallest height of the text area of a page, in pixels. Large headers and footers can't make
 * it smaller.
 */
const least = 96;

/**
 * Returns the header and footer of a page, and the top and bottom of the text area between them.
 */
function frameOf(section: HTMLElement) {
  const origin = section.getBoundingClientRect();
  const { minHeight, paddingTop, paddingBottom } = getComputedStyle(section);
  const height = Number.parseFloat(minHeight) || origin.height;
  const header = section.querySelector(':scope > header');
  const footer = section.querySelector(':scope > footer');
  const areaOf = (element: Element | null) => element?.getBoundingClientRect();
  const below = origin.bottom - (areaOf(footer)?.top ?? Number.POSITIVE_INFINITY);
  const top = Math.min(
    Math.max(Number.parseFloat(paddingTop), (areaOf(header)?.bottom ?? 0) - origin.y),
    height - least,
  );
  return {
    height,
    top,
    bottom: Math.max(height - Math.max(Number.parseFloat(paddingBottom), below), top + least),
    around: [
      ...(header ? piecesOf(header, origin) : []),
      ...(footer
        ? piecesOf(footer, origin).map((piece) => ({
            ...piece,
            y: piece.y + height - origin.height,
          }))
        : []),
    ],
  };
}

const isFree = (piece: Piece) => piece.kind === 'picture' && piece.isFree;

/**
 * Returns where a page ends, so that no line or picture is cut. Only a piece that is larger than a
 * page is cut.
 */
function endOfPage(pieces: readonly Piece[], from: number, most: number): number {
  const isCut = (piece: Piece, at: number) =>
    piece.kind !== 'surface' &&
    !isFree(piece) &&
    piece.y > from &&
    piece.y < at &&
    piece.y + piece.height > at + 0.5;
  let to = most;
  for (
    let cut = pieces.find((piece) => isCut(piece, to));
    cut;
    cut = pieces.find((piece) => isCut(piece, to))
  )
    to = cut.y;
  return to;
}

function within(piece: Piece, from: number, to: number): Piece[] {
  if (piece.kind !== 'surface')
    return piece.y + piece.height / 2 >= from && piece.y + piece.height / 2 < to ? [piece] : [];
  const y = Math.max(piece.y, from);
  const height = Math.min(piece.y + piece.height, to) - y;
  return height > 0 ? [{ ...piece, y, height }] : [];
}
