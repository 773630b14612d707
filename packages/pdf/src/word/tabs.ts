interface Stop {
  /** Pixels from the left edge of the text. */
  place: number;
  kind?: string;
  leader?: string;
}

/** The distance between default tab stops, in pixels. */
const usual = 48;
const mark = 'tabs ';
/** The character that the library writes for a tab. */
const tab = '\u2003';

const stopsIn = (look: ParentNode | null | undefined): Stop[] =>
  Array.from(look?.querySelectorAll('tabs > tab') ?? [], (stop) => ({
    place: Number(stop.getAttribute('w:pos')) / 15,
    kind: stop.getAttribute('w:val') ?? '',
    leader: stop.getAttribute('w:leader') ?? 'none',
  }));

/**
 * Stores the tab stops of each paragraph as the name of a bookmark. The library turns it into an
 * element with this id, which `placeTabStops` reads.
 */
export function noteTabStops(file: XMLDocument, styles: XMLDocument | undefined): void {
  for (const paragraph of new Set(
    Array.from(file.querySelectorAll('r > tab'), (one) => one.closest('p')!),
  )) {
    const style = paragraph.querySelector('pPr > pStyle')?.getAttribute('w:val') ?? '';
    const stops = [
      ...stopsIn(paragraph),
      ...stopsIn(styles?.querySelector(`style[*|styleId="${CSS.escape(style)}"]`)),
    ];
    const note = file.createElementNS(paragraph.namespaceURI, 'bookmarkStart');
    note.setAttribute('name', mark + JSON.stringify(stops));
    paragraph.append(note);
  }
}

/**
 * Sets the width of each tab so that the following text starts at its tab stop. Must run when
 * everything else is in its place.
 */
export function placeTabStops(root: ParentNode): void {
  for (const note of root.querySelectorAll(`[id^="${mark}"]`)) {
    const paragraph = note.closest('p')!;
    const indent = Number.parseFloat(getComputedStyle(paragraph).marginLeft);
    const { left, right } = paragraph.getBoundingClientRect();
    const start = left - indent;
    const placed: Stop[] = JSON.parse(note.id.slice(mark.length));
    const cleared = placed.filter(({ kind }) => kind === 'clear').map(({ place }) => place);
    // With a hanging indent, the indent of the other lines is also a tab stop.
    const stops = [
      ...placed.filter(({ place }) => !cleared.includes(place)),
      { place: indent },
    ].sort((one, other) => one.place - other.place);
    const tabs = [...paragraph.querySelectorAll('span')].filter(
      ({ textContent, children }) => textContent === tab && children.length === 0,
    );
    for (const one of tabs) one.textContent = '\u00a0';
    for (const [at, one] of tabs.entries()) {
      const area = one.getBoundingClientRect();
      const from = area.left - start;
      // Tolerates one pixel, because the previous tab may end a little before its stop.
      const isNext = ({ place }: Stop) => place > from + 1;
      const stop: Stop = stops.find(isNext) ?? {
        place: (Math.floor((from + 1) / usual) + 1) * usual,
      };
      const following = document.createRange();
      following.setStartAfter(one);
      following.setEndBefore(tabs[at + 1] ?? note);
      const share = { center: 0.5, right: 1, end: 1, decimal: 1 }[stop.kind ?? ''] ?? 0;
      // Word allows tab stops in the margin. Here the line would wrap, so the stop moves to the
      // right edge.
      const width =
        Math.min(stop.place, right - start) -
        from -
        share * following.getBoundingClientRect().width;
      one.style.wordSpacing = `${Math.max(0, Math.floor(width - area.width))}px`;
      if (stop.leader && stop.leader !== 'none') one.style.textDecoration = 'underline';
    }
  }
}
