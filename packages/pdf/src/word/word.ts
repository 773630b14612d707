import { PDFDocument } from '@cantoo/pdf-lib';
import { parseAsync, renderDocument } from 'docx-preview';
import { delay } from 'es-toolkit';
import { UnreadableFileError } from '../pages/faults';
import { typefaces } from '../write/typeface';
import { writeMarkers } from './markers';
import { Pen } from './pen';
import { type Piece, piecesOf } from './pieces';

const family = 'Word pages';
const className = 'word';
/** For files that name no size of their own: then Word takes this one. */
const letterPage = `section.${className} { width: 8.5in; min-height: 11in; padding: 1in; }`;
/** How long the library waits before it widens tabs. */
const tabsDelay = 500;

/**
 * A Word file as PDF, laid out by the browser: lines may end elsewhere than in Word. Letters for which there is no typeface are left out,
 * and named.
 */
export async function pagesOfWord(file: Blob): Promise<{ file: Uint8Array<ArrayBuffer>; missing: string }> {
  const layout = await layOut(file);
  try {
    const document = await PDFDocument.create();
    const pen = new Pen(document);
    for (const section of layout.sections) await drawSection(section, pen);
    return { file: await document.save(), missing: [...pen.missing].join('') };
  } finally {
    layout.end();
  }
}

/** Where nobody sees it, and apart from the page's own styles. */
async function layOut(file: Blob) {
  const options = { className, ignoreFonts: true, ignoreLastRenderedPageBreak: false, renderAltChunks: false, experimental: true };
  const word = await parseAsync(file, options).catch((error) => {
    throw new UnreadableFileError('damaged', error);
  });
  // Where pages ended in Word: here the lines are others.
  takeOut(word.documentPart.body);
  const faces = Object.entries(typefaces).map(
    ([style, address]) =>
      new FontFace(family, `url(${address})`, {
        weight: /bold/i.test(style) ? '700' : '400',
        style: /italic/i.test(style) ? 'italic' : 'normal',
      }),
  );
  await Promise.all(faces.map((face) => face.load()));
  for (const face of faces) document.fonts.add(face);
  const host = document.createElement('div');
  host.inert = true;
  host.style.cssText = 'all: initial; position: fixed; left: -100000px; top: 0; visibility: hidden';
  const root = host.attachShadow({ mode: 'open' });
  const own = document.createElement('style');
  own.textContent = `* { font-family: '${family}' !important; } [data-marked]::before { content: none !important; } ${letterPage}`;
  root.append(...(await renderDocument(word, options)), own);
  document.body.append(host);
  const end = () => {
    host.remove();
    for (const face of faces) document.fonts.delete(face);
  };
  try {
    if (root.querySelector(`.${className}-tab-stop`)) await delay(tabsDelay);
    // One that can't be shown leaves its place empty.
    await Promise.all(Array.from(root.querySelectorAll('img'), (picture) => picture.decode().catch(() => undefined)));
    writeMarkers(root.querySelector(`.${className}-wrapper`)!);
    return { sections: [...root.querySelectorAll<HTMLElement>(`section.${className}`)], end };
  } catch (error) {
    end();
    throw error;
  }
}

interface Part {
  break?: string;
  children?: Part[];
}
function takeOut(part: Part): void {
  part.children = part.children?.filter((child) => child.break !== 'lastRenderedPageBreak');
  for (const child of part.children ?? []) takeOut(child);
}

/** Its header and footer stand on each of its pages. */
async function drawSection(section: HTMLElement, pen: Pen): Promise<void> {
  const origin = section.getBoundingClientRect();
  const { minHeight, paddingTop, paddingBottom } = getComputedStyle(section);
  const height = Number.parseFloat(minHeight) || origin.height;
  const [header, footer] = [section.querySelector(':scope > header'), section.querySelector(':scope > footer')];
  const areaOf = (element: Element | null) => element?.getBoundingClientRect();
  const top = Math.max(Number.parseFloat(paddingTop), (areaOf(header)?.bottom ?? 0) - origin.y);
  const below = origin.bottom - (areaOf(footer)?.top ?? Number.POSITIVE_INFINITY);
  const bottom = height - Math.max(Number.parseFloat(paddingBottom), below);
  const around = [
    ...(header ? piecesOf(header, origin) : []),
    ...(footer ? piecesOf(footer, origin).map((piece) => ({ ...piece, y: piece.y + height - origin.height })) : []),
  ];
  const pieces = [...section.children].filter((one) => one !== header && one !== footer).flatMap((one) => piecesOf(one, origin));
  const end = Math.max(top, ...pieces.map((piece) => piece.y + piece.height));
  for (let from = top; from < end || from === top; ) {
    const to = endOfPage(pieces, from, from + bottom - top);
    const here = pieces.flatMap((piece) => within(piece, from, to)).map((piece) => ({ ...piece, y: piece.y - from + top }));
    await pen.draw([...around, ...here], origin.width, height);
    from = to;
  }
}

/** Before whatever would be cut, unless it is larger than a page. */
function endOfPage(pieces: readonly Piece[], from: number, most: number): number {
  const isCut = ({ kind, y, height }: Piece, at: number) => kind !== 'surface' && y > from && y < at && y + height > at + 0.5;
  let to = most;
  for (let cut = pieces.find((piece) => isCut(piece, to)); cut; cut = pieces.find((piece) => isCut(piece, to))) to = cut.y;
  return to;
}

function within(piece: Piece, from: number, to: number): Piece[] {
  if (piece.kind !== 'surface') return piece.y + piece.height / 2 >= from && piece.y + piece.height / 2 < to ? [piece] : [];
  const y = Math.max(piece.y, from);
  const height = Math.min(piece.y + piece.height, to) - y;
  return height > 0 ? [{ ...piece, y, height }] : [];
}
