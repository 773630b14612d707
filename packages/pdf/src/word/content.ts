import { markPageNumbers } from './page-numbers';
import { writeChosenOptions, writeSymbols } from './signs';
import { noteTabStops } from './tabs';

/** Changes parts of a Word file that the library would leave out or draw in the wrong position. */
export function prepareWordPart(
  file: XMLDocument,
  styles: XMLDocument | undefined,
  margins: Element | undefined,
): void {
  markPageNumbers(file);
  placeLetterheads(file, margins);
  moveTextOutOfBoxes(file);
  unwrap(file);
  splitRunsAtPageBreaks(file);
  writeChosenOptions(file);
  writeSymbols(file);
  replace(file, 'noBreakHyphen', 't', '-');
  // Newer headers use tabs with their own positions. Most of these are the same as the tab stops of
  // the paragraph.
  replace(file, 'ptab', 'tab');
  noteTabStops(file, styles);
  // Removes the page breaks that Word calculated, because lines break differently here.
  for (const end of file.querySelectorAll('lastRenderedPageBreak')) end.remove();
}

function replace(file: XMLDocument, name: string, newName: string, text = ''): void {
  for (const element of file.querySelectorAll(name)) {
    const newElement = file.createElementNS(element.namespaceURI, newName);
    newElement.textContent = text;
    element.replaceWith(newElement);
  }
}

/** Word measures margins in twips, and the positions of drawings in EMU (English metric units). */
const emuPerTwip = 635;

/**
 * Corrects the positions of drawings in headers. They are relative to the page, but the library
 * places them relative to the header.
 */
function placeLetterheads(file: XMLDocument, margins: Element | undefined): void {
  const marginByPosition = { positionH: 'w:left', positionV: 'w:header' };
  for (const [position, marginName] of Object.entries(marginByPosition)) {
    const margin = Number(margins?.getAttribute(marginName) ?? 0) * emuPerTwip;
    const offsets = file.querySelectorAll(`hdr ${position}[relativeFrom="page"] > posOffset`);
    for (const offset of offsets) offset.textContent = `${Number(offset.textContent) - margin}`;
  }
}

/**
 * Moves the text of text boxes before the paragraph that contains the box. Empty lines, which only
 * serve to position the text, are left out.
 */
function moveTextOutOfBoxes(file: XMLDocument): void {
  // Files often contain a drawing in an older and a newer format with the same text.
  for (const drawing of file.querySelectorAll('pict, r > drawing')) {
    const content = [...drawing.querySelectorAll('txbxContent > *')];
    if (content.length === 0) continue;
    const visibleContent = content.filter(
      (element) => element.textContent.trim() || element.querySelector('drawing, pict'),
    );
    drawing.closest('p')!.before(...visibleContent);
    drawing.remove();
  }
}

/**
 * Removes elements around words, cells and rows, such as fields, content controls and tracked
 * changes. Their contents stay.
 */
function unwrap(file: XMLDocument): void {
  const wrappers = file.querySelectorAll(
    'sdt, sdtContent, fldSimple, ins, moveTo, customXml, smartTag, dir, bdo',
  );
  for (const wrapper of wrappers) wrapper.replaceWith(...wrapper.childNodes);
}

/** Splits runs at page breaks. Otherwise the text before a page break would appear after it. */
function splitRunsAtPageBreaks(file: XMLDocument): void {
  for (const pageBreak of file.querySelectorAll('t + br[*|type="page"]')) {
    const run = pageBreak.parentElement!;
    const properties = run.querySelector('rPr')?.cloneNode(true);
    const runBefore = run.cloneNode() as Element;
    while (run.firstChild !== pageBreak) runBefore.append(run.firstChild!);
    run.before(runBefore);
    if (properties) run.prepend(properties);
  }
}
