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
  openBoxes(file);
  unwrap(file);
  partRuns(file);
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

function replace(file: XMLDocument, name: string, by: string, text = ''): void {
  for (const one of file.querySelectorAll(name)) {
    const other = file.createElementNS(one.namespaceURI, by);
    other.textContent = text;
    one.replaceWith(other);
  }
}

/**
 * Corrects the positions of drawings in headers. They are relative to the page, but the library
 * places them relative to the header.
 */
function placeLetterheads(file: XMLDocument, margins: Element | undefined): void {
  for (const [position, margin] of Object.entries({ positionH: 'w:left', positionV: 'w:header' }))
    for (const offset of file.querySelectorAll(`hdr ${position}[relativeFrom="page"] > posOffset`))
      offset.textContent = `${Number(offset.textContent) - Number(margins?.getAttribute(margin) ?? 0) * 635}`;
}

/**
 * Moves the text of text boxes before the paragraph that contains the box. Empty lines, which only
 * serve to position the text, are left out.
 */
function openBoxes(file: XMLDocument): void {
  // Files often contain a drawing in an older and a newer format with the same text.
  for (const drawing of file.querySelectorAll('pict, r > drawing')) {
    const content = [...drawing.querySelectorAll('txbxContent > *')];
    if (content.length === 0) continue;
    drawing
      .closest('p')!
      .before(
        ...content.filter((one) => one.textContent.trim() || one.querySelector('drawing, pict')),
      );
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
function partRuns(file: XMLDocument): void {
  for (const end of file.querySelectorAll('t + br[*|type="page"]')) {
    const run = end.parentElement!;
    const look = run.querySelector('rPr')?.cloneNode(true);
    const before = run.cloneNode() as Element;
    while (run.firstChild !== end) before.append(run.firstChild!);
    run.before(before);
    if (look) run.prepend(look);
  }
}
