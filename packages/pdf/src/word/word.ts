import { PDFDocument } from '@cantoo/pdf-lib';
import { parseAsync, renderDocument } from 'docx-preview';
import { UnreadableFileError } from '../pages/faults';
import { typefaces } from '../write/typeface';
import { prepareWordPart } from './content';
import { type WordList, writeListMarkers } from './markers';
import { withPageNumbers } from './page-numbers';
import { Pen } from './pen';
import { floatingPictureSelector } from './pieces';
import { completeSections, dropFirstPageHeaders, hasOwnFirstPage, type WordBody } from './sections';
import { drawnPagesOf } from './sheets';
import { placeTabStops } from './tabs';

const family = 'Word pages';
const className = 'word';
const options = {
  className,
  ignoreFonts: true,
  ignoreLastRenderedPageBreak: false,
  renderAltChunks: false,
  keepOrigin: true,
};
const styles = `
  * { font-family: '${family}' !important; }
  [data-marked]::before { content: none !important; }
  p { overflow-wrap: break-word; }
  /* Floating pictures, such as a letterhead, take no space from the text. */
  ${floatingPictureSelector} { vertical-align: top; }
  /* Word's page size for files that don't define one. */
  section.${className} { width: 8.5in; min-height: 11in; padding: 1in; }
`;

/**
 * Converts a Word file to PDF. The browser does the layout, so lines may break differently than in
 * Word. Characters that are missing in the font are left out and returned as `missing`. Charts,
 * diagrams and unsupported pictures leave gaps.
 */
export async function wordToPdf(
  file: Blob,
): Promise<{ file: Uint8Array<ArrayBuffer>; missing: string; hasGaps: boolean }> {
  const word = await read(file);
  const files = [word];
  if (hasOwnFirstPage(word.documentPart.body)) {
    // Draws the file a second time to get the header and footer of all pages but the first.
    const withUsualHeaders = await read(file);
    dropFirstPageHeaders(withUsualHeaders.documentPart.body);
    files.push(withUsualHeaders);
  }
  const faces = await loadTypefaces();
  const host = document.createElement('div');
  try {
    const [sections = [], sectionsWithUsualHeaders = []] = await draw(files, host);
    const pages = sections.flatMap((section, index) =>
      drawnPagesOf(section, sectionsWithUsualHeaders[index]),
    );
    const pdf = await PDFDocument.create();
    const pen = new Pen(pdf);
    for (const [index, { pieces, width, height }] of pages.entries())
      await pen.draw(withPageNumbers(pieces, index + 1, pages.length), width, height);
    const hasCharts = word.parts.some(({ _xmlDocument: content }) =>
      content.querySelector(chartSelector),
    );
    const hasGaps = hasCharts || hasLostPictures(host.shadowRoot!);
    return { file: await pdf.save(), missing: [...pen.missingLetters].join(''), hasGaps };
  } finally {
    host.remove();
    for (const face of faces) document.fonts.delete(face);
  }
}

/** Selects charts and diagrams, which can't be drawn. */
const chartSelector = 'graphicData > chart, graphicData > relIds';
const hasLostPictures = (root: ParentNode) =>
  [...root.querySelectorAll('img')].some(({ naturalWidth }) => naturalWidth === 0);

interface Part {
  _xmlDocument: XMLDocument;
  parseXml(root: Element): void;
}
interface WordFile {
  parts: Part[];
  stylesPart?: Part;
  documentPart: { body: WordBody };
  numberingPart?: { numberings: readonly WordList[] };
}
async function read(file: Blob): Promise<WordFile> {
  const word: WordFile = await parseAsync(file, options).catch((error) => {
    throw new UnreadableFileError('damaged', error);
  });
  const [margins] = word.parts.flatMap(
    ({ _xmlDocument: content }) => content.querySelector('pgMar') ?? [],
  );
  for (const part of word.parts) {
    prepareWordPart(part._xmlDocument, word.stylesPart?._xmlDocument, margins);
    part.parseXml(part._xmlDocument.documentElement);
  }
  completeSections(word.documentPart.body);
  return word;
}

async function loadTypefaces(): Promise<FontFace[]> {
  const faces = Object.entries(typefaces).map(
    ([style, address]) =>
      new FontFace(family, `url(${address})`, {
        weight: /bold/i.test(style) ? '700' : '400',
        style: /italic/i.test(style) ? 'italic' : 'normal',
      }),
  );
  await Promise.all(faces.map((face) => face.load()));
  for (const face of faces) document.fonts.add(face);
  return faces;
}

/**
 * Draws each file outside of the visible page, and returns its sections. A shadow root keeps the
 * page's styles out.
 */
async function draw(files: readonly WordFile[], host: HTMLElement): Promise<HTMLElement[][]> {
  host.inert = true;
  host.style.cssText = 'all: initial; position: fixed; left: -100000px; top: 0; visibility: hidden';
  const root = host.attachShadow({ mode: 'open' });
  for (const file of files) root.append(...(await renderDocument(file, options)));
  root.append(Object.assign(document.createElement('style'), { textContent: styles }));
  document.body.append(host);
  replaceSvgPictures(root);
  const pictures = [...root.querySelectorAll('img')];
  // A picture that can't be shown leaves an empty space.
  await Promise.all(pictures.map((picture) => picture.decode().catch(() => undefined)));
  const drawings = root.querySelectorAll<HTMLElement>(`.${className}-wrapper`);
  return Array.from(drawings, (drawing) => {
    writeListMarkers(drawing, files[0]!.numberingPart?.numberings);
    placeTabStops(drawing);
    return [...drawing.querySelectorAll<HTMLElement>(`section.${className}`)];
  });
}

/**
 * Replaces SVG drawings with normal pictures. The library creates them for files from older
 * versions of Word.
 */
function replaceSvgPictures(root: ParentNode): void {
  for (const svgImage of root.querySelectorAll('image')) {
    const drawing = svgImage.ownerSVGElement!;
    const picture = Object.assign(new Image(), { src: svgImage.getAttribute('href') ?? '' });
    picture.style.cssText = drawing.style.cssText;
    drawing.before(picture);
    // The library still measures the drawing, so it must stay in the document.
    Object.assign(drawing.style, { position: 'absolute', width: '0', height: '0' });
  }
}
