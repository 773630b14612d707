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
  const firstPage = frameOf(section);
  const nextPages = frameOf(others);
  const content = [...section.children].filter((child) => !child.matches('header, footer'));
  const pieces = content.flatMap((child) => piecesOf(child, origin));
  let endOfContent = firstPage.top;
  for (const piece of pieces) {
    // A picture behind the text doesn't cause another page.
    const height = isFloating(piece) ? 1 : piece.height;
    endOfContent = Math.max(endOfContent, piece.y + height);
  }

  const pages: DrawnPage[] = [];
  let from = firstPage.top;
  do {
    const { top, bottom, height, headerAndFooter } = pages.length === 0 ? firstPage : nextPages;
    const to = endOfPage(pieces, from, from + bottom - top);
    const shift = top - from;
    const piecesOfPage = pieces
      .flatMap((piece) => partWithin(piece, from, to))
      .map((piece) => ({ ...piece, y: piece.y + shift }));
    pages.push({
      pieces: [...headerAndFooter, ...piecesOfPage],
      width: origin.width,
      height,
    });
    from = to;
  } while (from < endOfContent);
  return pages;
}

/**
 * The smallest height of the text area of a page, in pixels. Large headers and footers can't make
 * it smaller.
 */
const smallestTextArea = 96;

/**
 * Returns the header and footer of a page, and the top and bottom of the text area between them.
 */
function frameOf(section: HTMLElement) {
  const origin = section.getBoundingClientRect();
  const { minHeight, paddingTop, paddingBottom } = getComputedStyle(section);
  const height = Number.parseFloat(minHeight) || origin.height;
  const header = section.querySelector(':scope > header');
  const footer = section.querySelector(':scope > footer');

  const headerHeight = header ? header.getBoundingClientRect().bottom - origin.y : 0;
  const footerHeight = footer ? origin.bottom - footer.getBoundingClientRect().top : 0;
  const top = Math.min(
    Math.max(Number.parseFloat(paddingTop), headerHeight),
    height - smallestTextArea,
  );
  const bottom = Math.max(
    height - Math.max(Number.parseFloat(paddingBottom), footerHeight),
    top + smallestTextArea,
  );

  // The section can be higher than a page, with the footer at its end.
  const footerShift = height - origin.height;
  const headerPieces = header ? piecesOf(header, origin) : [];
  const footerPieces = footer ? piecesOf(footer, origin) : [];
  return {
    height,
    top,
    bottom,
    headerAndFooter: [
      ...headerPieces,
      ...footerPieces.map((piece) => ({ ...piece, y: piece.y + footerShift })),
    ],
  };
}

const isFloating = (piece: Piece) => piece.kind === 'picture' && piece.isFree;

/**
 * Returns where a page ends, so that no line or picture is cut. Only a piece that is larger than a
 * page is cut.
 */
function endOfPage(pieces: readonly Piece[], from: number, latestEnd: number): number {
  const uncuttable = pieces.filter((piece) => piece.kind !== 'surface' && !isFloating(piece));
  const pieceCutAt = (end: number) =>
    uncuttable.find(({ y, height }) => y > from && y < end && y + height > end + 0.5);
  let end = latestEnd;
  let cutPiece = pieceCutAt(end);
  while (cutPiece) {
    end = cutPiece.y;
    cutPiece = pieceCutAt(end);
  }
  return end;
}

/** Returns the piece if it belongs to this part of the section. Surfaces are cut at its ends. */
function partWithin(piece: Piece, from: number, to: number): Piece[] {
  if (piece.kind !== 'surface') {
    const middle = piece.y + piece.height / 2;
    return middle >= from && middle < to ? [piece] : [];
  }
  const y = Math.max(piece.y, from);
  const height = Math.min(piece.y + piece.height, to) - y;
  return height > 0 ? [{ ...piece, y, height }] : [];
}
