import { PDFDocument } from '@cantoo/pdf-lib';
import { parseAsync, renderDocument } from 'docx-preview';
import { delay, unionBy } from 'es-toolkit';
import { UnreadableFileError } from '../pages/faults';
import { typefaces } from '../write/typeface';
import { writeMarkers } from './markers';
import { markNumbers, numbered } from './page-numbers';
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
    const sheets = layout.sections.flatMap((section, at) => sheetsOf(section, layout.others[at]));
    for (const [at, { pieces, width, height }] of sheets.entries()) await pen.draw(numbered(pieces, at + 1, sheets.length), width, height);
    return { file: await document.save(), missing: [...pen.missing].join('') };
  } finally {
    layout.end();
  }
}

/** Where nobody sees it, and apart from the page's own styles. */
async function layOut(file: Blob) {
  const options = {
    className,
    ignoreFonts: true,
    ignoreLastRenderedPageBreak: false,
    renderAltChunks: false,
    experimental: true,
    keepOrigin: true,
  };
  const word = await parseAsync(file, options).catch((error) => {
    throw new UnreadableFileError('damaged', error);
  });
  for (const part of word.parts as WordPart[]) {
    const changes = [markNumbers, openBoxes, unwrap].map((change) => change(part._xmlDocument));
    if (changes.some(Boolean)) part.parseXml(part._xmlDocument.documentElement);
  }
  startLists(word.numberingPart);
  partSections(word.documentPart.body);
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
  const sections = sectionsOf(word.documentPart.body);
  const hasOwnFirst = sections.some(({ titlePage }) => titlePage);
  root.append(...(await renderDocument(word, options)), own);
  if (hasOwnFirst) {
    for (const section of sections) section.titlePage = false;
    root.append(...(await renderDocument(word, options)));
  }
  document.body.append(host);
  const end = () => {
    host.remove();
    for (const face of faces) document.fonts.delete(face);
  };
  try {
    if (root.querySelector(`.${className}-tab-stop`)) await delay(tabsDelay);
    freePictures(root);
    // One that can't be shown leaves its place empty.
    await Promise.all(Array.from(root.querySelectorAll('img'), (picture) => picture.decode().catch(() => undefined)));
    const drawings = [...root.querySelectorAll<HTMLElement>(`.${className}-wrapper`)];
    for (const drawing of drawings) writeMarkers(drawing);
    const [drawn = [], others = []] = drawings.map((drawing) => [...drawing.querySelectorAll<HTMLElement>(`section.${className}`)]);
    return { sections: drawn, others, end };
  } catch (error) {
    end();
    throw error;
  }
}

interface WordPart {
  _xmlDocument: XMLDocument;
  parseXml(root: Element): void;
}
/** Fields, templates' controls and tracked changes stand around words, cells and rows, which the library would leave out with them. */
const wrappers = 'sdt, sdtContent, fldSimple, ins, moveTo, customXml, smartTag, dir, bdo';
/** Tells whether there were any. */
function unwrap(file: XMLDocument): boolean {
  const found = [...file.querySelectorAll(`:is(${wrappers}, noBreakHyphen)`)];
  for (const one of found) {
    if (one.localName !== 'noBreakHyphen') one.replaceWith(...one.childNodes);
    else {
      const hyphen = file.createElementNS(one.namespaceURI, 't');
      hyphen.textContent = '-';
      one.replaceWith(hyphen);
    }
  }
  return found.length > 0;
}

/** Of a box with text, the library would draw the frame alone, or nothing. Tells whether there were any. */
function openBoxes(file: XMLDocument): boolean {
  // Where the shapes of a group stand, only its own units tell: their text comes before the paragraph.
  const grouped = file.querySelectorAll('pict > group txbxContent > *');
  for (const text of grouped) text.closest('pict')!.closest('p')!.before(text);
  const boxes = [...file.querySelectorAll('textbox')].flatMap(({ parentElement: box }) => (box && box.localName !== 'shape' ? [box] : []));
  for (const box of boxes) {
    const shape = file.createElementNS(box.namespaceURI, 'shape');
    shape.setAttribute('style', box.getAttribute('style') ?? '');
    shape.append(...box.childNodes);
    box.replaceWith(shape);
  }
  return boxes.length + grouped.length > 0;
}

/** Files that come from an older Word have their pictures as drawings. */
function freePictures(root: ParentNode): void {
  for (const drawn of root.querySelectorAll('image')) {
    const drawing = drawn.ownerSVGElement!;
    const picture = Object.assign(new Image(), { src: drawn.getAttribute('href') ?? '' });
    picture.style.cssText = drawing.style.cssText;
    drawing.before(picture);
    // The library still measures it.
    Object.assign(drawing.style, { position: 'absolute', width: '0', height: '0' });
  }
}

interface Section {
  type?: string;
  /** Its first page has a header and a footer of its own. */
  titlePage?: boolean;
  headerRefs?: { type: string }[];
  footerRefs?: { type: string }[];
}
interface Body {
  children?: (Part & { sectionProps?: Section })[];
  props?: Section;
}
const sectionsOf = ({ children = [], props }: Body): Section[] =>
  [...children.map(({ sectionProps }) => sectionProps), props].filter((section) => section !== undefined);
/**
 * What the library doesn't know of them: most begin on a new page, and those that name no header or footer have that of the one before.
 */
function partSections({ children = [], props }: Body): void {
  const ends = children.filter(({ sectionProps }) => sectionProps);
  for (const [at, end] of ends.entries()) {
    const next = ends[at + 1]?.sectionProps ?? props;
    if (!next) continue;
    for (const refs of ['headerRefs', 'footerRefs'] as const)
      next[refs] = unionBy(next[refs] ?? [], end.sectionProps![refs] ?? [], ({ type }) => type);
    if (!/^(continuous|nextColumn)$/.test(next.type ?? ''))
      end.children?.push({ type: 'run', children: [{ type: 'break', break: 'page' }] });
  }
}

interface Numbering {
  numberings: readonly { id: string; overrides: readonly { level: number; start?: number }[] }[];
  /** As they are drawn. */
  domNumberings: readonly { id: string; level: number; start: number }[];
}
/** Somebody may have given one of them another first number. */
function startLists({ numberings, domNumberings }: Numbering = { numberings: [], domNumberings: [] }): void {
  for (const { id, overrides } of numberings)
    for (const { level, start } of overrides) {
      const list = domNumberings.find((one) => one.id === id && one.level === level);
      if (list) list.start = start ?? list.start;
    }
}

interface Part {
  type?: string;
  break?: string;
  children?: Part[];
}
function takeOut(part: Part): void {
  part.children = part.children?.filter((child) => child.break !== 'lastRenderedPageBreak');
  for (const child of part.children ?? []) takeOut(child);
}

interface Sheet {
  pieces: Piece[];
  width: number;
  height: number;
}
/** Its header and footer stand on each of its pages. From the second on they may be those of another drawing of it. */
function sheetsOf(section: HTMLElement, others = section): Sheet[] {
  const origin = section.getBoundingClientRect();
  const [first, next] = [frameOf(section), frameOf(others)];
  const content = [...section.children].filter((one) => !one.matches('header, footer'));
  const pieces = content.flatMap((one) => piecesOf(one, origin));
  const end = Math.max(first.top, ...pieces.map((piece) => piece.y + piece.height));
  const sheets: Sheet[] = [];
  for (let from = first.top; from < end || from === first.top; ) {
    const { top, bottom, height, around } = sheets.length === 0 ? first : next;
    const to = endOfPage(pieces, from, from + bottom - top);
    const here = pieces.flatMap((piece) => within(piece, from, to)).map((piece) => ({ ...piece, y: piece.y - from + top }));
    sheets.push({ pieces: [...around, ...here], width: origin.width, height });
    from = to;
  }
  return sheets;
}

/** What stands around the text of a page, and between which heights that leaves it room. */
function frameOf(section: HTMLElement) {
  const origin = section.getBoundingClientRect();
  const { minHeight, paddingTop, paddingBottom } = getComputedStyle(section);
  const height = Number.parseFloat(minHeight) || origin.height;
  const [header, footer] = [section.querySelector(':scope > header'), section.querySelector(':scope > footer')];
  const areaOf = (element: Element | null) => element?.getBoundingClientRect();
  const below = origin.bottom - (areaOf(footer)?.top ?? Number.POSITIVE_INFINITY);
  return {
    height,
    top: Math.max(Number.parseFloat(paddingTop), (areaOf(header)?.bottom ?? 0) - origin.y),
    bottom: height - Math.max(Number.parseFloat(paddingBottom), below),
    around: [
      ...(header ? piecesOf(header, origin) : []),
      ...(footer ? piecesOf(footer, origin).map((piece) => ({ ...piece, y: piece.y + height - origin.height })) : []),
    ],
  };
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
