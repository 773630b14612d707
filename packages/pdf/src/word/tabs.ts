import { sortBy } from 'es-toolkit';

interface Stop {
  /** Pixels from the left edge of the text. */
  place: number;
  kind?: string;
  leader?: string;
}

/** The distance between default tab stops, in pixels. */
const defaultDistance = 48;
/** The names of our bookmarks start with this text. */
const bookmarkPrefix = 'tabs ';
/** The character that the library writes for a tab. */
const tabCharacter = '\u2003';

const stopsIn = (properties: ParentNode | null | undefined): Stop[] =>
  Array.from(properties?.querySelectorAll('tabs > tab') ?? [], (stop) => ({
    place: Number(stop.getAttribute('w:pos')) / 15,
    kind: stop.getAttribute('w:val') ?? '',
    leader: stop.getAttribute('w:leader') ?? 'none',
  }));

/**
 * Stores the tab stops of each paragraph as the name of a bookmark. The library turns it into an
 * element with this id, which `placeTabStops` reads.
 */
export function noteTabStops(file: XMLDocument, styles: XMLDocument | undefined): void {
  const tabs = [...file.querySelectorAll('r > tab')];
  const paragraphs = new Set(tabs.map((tab) => tab.closest('p')!));
  for (const paragraph of paragraphs) {
    const styleId = paragraph.querySelector('pPr > pStyle')?.getAttribute('w:val') ?? '';
    const style = styles?.querySelector(`style[*|styleId="${CSS.escape(styleId)}"]`);
    const stops = [...stopsIn(paragraph), ...stopsIn(style)];
    const note = file.createElementNS(paragraph.namespaceURI, 'bookmarkStart');
    note.setAttribute('name', bookmarkPrefix + JSON.stringify(stops));
    paragraph.append(note);
  }
}

/**
 * Sets the width of each tab so that the following text starts at its tab stop. Must run when
 * everything else is in its place.
 */
export function placeTabStops(root: ParentNode): void {
  for (const note of root.querySelectorAll(`[id^="${bookmarkPrefix}"]`)) {
    const paragraph = note.closest('p')!;
    const indent = Number.parseFloat(getComputedStyle(paragraph).marginLeft);
    const { left, right } = paragraph.getBoundingClientRect();
    const start = left - indent;
    const notedStops: Stop[] = JSON.parse(note.id.slice(bookmarkPrefix.length));
    const clearingStops = notedStops.filter(({ kind }) => kind === 'clear');
    const clearedPlaces = clearingStops.map(({ place }) => place);
    const validStops = notedStops.filter(({ place }) => !clearedPlaces.includes(place));
    // With a hanging indent, the indent of the other lines is also a tab stop.
    const stops: Stop[] = sortBy([...validStops, { place: indent }], ['place']);
    const tabs = [...paragraph.querySelectorAll('span')].filter(
      ({ textContent, children }) => textContent === tabCharacter && children.length === 0,
    );
    for (const tab of tabs) tab.textContent = '\u00a0';
    for (const [index, tab] of tabs.entries()) {
      const area = tab.getBoundingClientRect();
      const from = area.left - start;
      // Tolerates one pixel, because the previous tab may end a little before its stop.
      const isNext = ({ place }: Stop) => place > from + 1;
      const defaultStop = (Math.floor((from + 1) / defaultDistance) + 1) * defaultDistance;
      const stop = stops.find(isNext) ?? { place: defaultStop };
      const following = document.createRange();
      following.setStartAfter(tab);
      following.setEndBefore(tabs[index + 1] ?? note);
      // The part of the following text that lies before the tab stop.
      const shareBefore = { center: 0.5, right: 1, end: 1, decimal: 1 }[stop.kind ?? ''] ?? 0;
      const widthBefore = shareBefore * following.getBoundingClientRect().width;
      // Word allows tab stops in the margin. Here the line would wrap, so the stop moves to the
      // right edge.
      const place = Math.min(stop.place, right - start);
      const width = place - from - widthBefore;
      tab.style.wordSpacing = `${Math.max(0, Math.floor(width - area.width))}px`;
      if (stop.leader && stop.leader !== 'none') tab.style.textDecoration = 'underline';
    }
  }
}
