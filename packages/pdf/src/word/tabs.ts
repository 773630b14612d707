interface Stop {
  /** In pixels from where the text begins. */
  place: number;
  kind?: string;
  leader?: string;
}

/** How far apart those are that nobody has placed. */
const usual = 48;
const mark = 'tabs ';
/** As the library draws them. */
const tab = '\u2003';

const stopsIn = (look: ParentNode | null | undefined): Stop[] =>
  Array.from(look?.querySelectorAll('tabs > tab') ?? [], (stop) => ({
    place: Number(stop.getAttribute('w:pos')) / 15,
    kind: stop.getAttribute('w:val') ?? '',
    leader: stop.getAttribute('w:leader') ?? 'none',
  }));

/** Leaves in each paragraph where its tabs lead, as the name of a bookmark: that is drawn as an element with this id. */
export function noteTabStops(file: XMLDocument, styles: XMLDocument | undefined): void {
  for (const paragraph of new Set(Array.from(file.querySelectorAll('r > tab'), (one) => one.closest('p')!))) {
    const style = paragraph.querySelector('pPr > pStyle')?.getAttribute('w:val') ?? '';
    const stops = [...stopsIn(paragraph), ...stopsIn(styles?.querySelector(`style[*|styleId="${CSS.escape(style)}"]`))];
    const note = file.createElementNS(paragraph.namespaceURI, 'bookmarkStart');
    note.setAttribute('name', mark + JSON.stringify(stops));
    paragraph.append(note);
  }
}

/** Once all else is in its place: each is as wide as it takes to bring what follows to its stop. */
export function placeTabStops(root: ParentNode): void {
  for (const note of root.querySelectorAll(`[id^="${mark}"]`)) {
    const paragraph = note.closest('p')!;
    const indent = Number.parseFloat(getComputedStyle(paragraph).marginLeft);
    const { left, right } = paragraph.getBoundingClientRect();
    const start = left - indent;
    const placed: Stop[] = JSON.parse(note.id.slice(mark.length));
    const cleared = placed.filter(({ kind }) => kind === 'clear').map(({ place }) => place);
    // Lines that begin further left than the others have a stop where those begin.
    const stops = [...placed.filter(({ place }) => !cleared.includes(place)), { place: indent }].sort(
      (one, other) => one.place - other.place,
    );
    const tabs = [...paragraph.querySelectorAll('span')].filter(
      ({ textContent, children }) => textContent === tab && children.length === 0,
    );
    for (const one of tabs) one.textContent = '\u00a0';
    for (const [at, one] of tabs.entries()) {
      const area = one.getBoundingClientRect();
      const from = area.left - start;
      // The one before may end a little before its stop.
      const isNext = ({ place }: Stop) => place > from + 1;
      const stop: Stop = stops.find(isNext) ?? { place: (Math.floor((from + 1) / usual) + 1) * usual };
      const following = document.createRange();
      following.setStartAfter(one);
      following.setEndBefore(tabs[at + 1] ?? note);
      const share = { center: 0.5, right: 1, end: 1, decimal: 1 }[stop.kind ?? ''] ?? 0;
      // In Word they may lie in the margin: here the line would end before.
      const width = Math.min(stop.place, right - start) - from - share * following.getBoundingClientRect().width;
      one.style.wordSpacing = `${Math.max(0, Math.floor(width - area.width))}px`;
      if (stop.leader && stop.leader !== 'none') one.style.textDecoration = 'underline';
    }
  }
}
