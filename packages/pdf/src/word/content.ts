import { markPageNumbers } from './page-numbers';
import { writeChosenOptions, writeSymbols } from './signs';
import { noteTabStops } from './tabs';

/** Changes whatever the library would leave out of a part of a Word file, or draw in another place. */
export function prepareWordPart(file: XMLDocument, styles: XMLDocument | undefined, margins: Element | undefined): void {
  markPageNumbers(file);
  placeLetterheads(file, margins);
  openBoxes(file);
  unwrap(file);
  partRuns(file);
  writeChosenOptions(file);
  writeSymbols(file);
  replace(file, 'noBreakHyphen', 't', '-');
  // Those of newer headers name their stops themselves, which are mostly those of the paragraph, too.
  replace(file, 'ptab', 'tab');
  noteTabStops(file, styles);
  // Where pages ended in Word: here the lines are others.
  for (const end of file.querySelectorAll('lastRenderedPageBreak')) end.remove();
}

function replace(file: XMLDocument, name: string, by: string, text = ''): void {
  for (const one of file.querySelectorAll(name)) {
    const other = file.createElementNS(one.namespaceURI, by);
    other.textContent = text;
    one.replaceWith(other);
  }
}

/** They name their place on the page. The library counts it from where the header begins. */
function placeLetterheads(file: XMLDocument, margins: Element | undefined): void {
  for (const [position, margin] of Object.entries({ positionH: 'w:left', positionV: 'w:header' }))
    for (const offset of file.querySelectorAll(`hdr ${position}[relativeFrom="page"] > posOffset`))
      offset.textContent = `${Number(offset.textContent) - Number(margins?.getAttribute(margin) ?? 0) * 635}`;
}

/** Text in boxes comes before the paragraph to which its box belongs, without the empty lines that place it there. */
function openBoxes(file: XMLDocument): void {
  // Mostly an older drawing beside a newer one says the same.
  for (const drawing of file.querySelectorAll('pict, r > drawing')) {
    const content = [...drawing.querySelectorAll('txbxContent > *')];
    if (content.length === 0) continue;
    drawing.closest('p')!.before(...content.filter((one) => one.textContent.trim() || one.querySelector('drawing, pict')));
    drawing.remove();
  }
}

/** Fields, templates' controls and tracked changes stand around words, cells and rows. */
function unwrap(file: XMLDocument): void {
  const wrappers = file.querySelectorAll('sdt, sdtContent, fldSimple, ins, moveTo, customXml, smartTag, dir, bdo');
  for (const wrapper of wrappers) wrapper.replaceWith(...wrapper.childNodes);
}

/** What stands before a page break in the same run would come after it. */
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
