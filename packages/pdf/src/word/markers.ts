/** Replaces the symbols of Word's own fonts, by their character codes in these fonts. */
const signs: Record<string, string> = {
  '\uf0b7': '•',
  '\uf0a7': '•',
  '\uf0d8': '•',
  '\uf0fc': '•',
  '\uf076': '•',
  '\uf0a8': '☐',
  '\uf06f': '☐',
  '\uf0fe': '☒',
  // An option of which only one can be chosen (a radio button).
  '○': '☐',
};
/** List bullets of other programs that are missing in the font. */
const points = /[●■▪◦◆➢➤❖]/g;
export const withReadableSigns = (text: string): string =>
  text.replace(points, '•').replace(/[\uf000-\uf0ff○]/g, (sign) => signs[sign] ?? sign);

const romans: [string, number][] = [
  ['m', 1000],
  ['cm', 900],
  ['d', 500],
  ['cd', 400],
  ['c', 100],
  ['xc', 90],
  ['l', 50],
  ['xl', 40],
  ['x', 10],
  ['ix', 9],
  ['v', 5],
  ['iv', 4],
  ['i', 1],
];
const roman = (number: number): string => {
  const [letters, value] = romans.find(([, one]) => one <= number) ?? ['', 0];
  return value ? letters + roman(number - value) : '';
};
const letters = (number: number): string =>
  number > 0
    ? letters(Math.floor((number - 1) / 26)) + String.fromCharCode(97 + ((number - 1) % 26))
    : '';
const written: Record<string, (number: number) => string> = {
  'lower-alpha': letters,
  'upper-alpha': (number) => letters(number).toUpperCase(),
  'lower-roman': roman,
  'upper-roman': (number) => roman(number).toUpperCase(),
  'decimal-leading-zero': (number) => `${number}`.padStart(2, '0'),
  // For example headings from LibreOffice.
  none: () => '',
};

/** Returns the pairs of list id and level, such as "3-0". */
const pairs = (list: string) =>
  Array.from(
    list.matchAll(/num-(\S+)\s+(-?\d+)/g),
    ([, counter, number]) => [counter!, Number(number)] as const,
  );

/**
 * Finds the parts of a list marker, as CSS `content` describes it: numbers, with their counter and
 * style, and text.
 */
const parts = /counter\([^,)]*num-([^,)]+)(?:,\s*([\w-]+))?\)|"((?:[^"\\]|\\.)*)"|\s+/g;

export interface WordList {
  id: string;
  abstractId: string;
  /** First numbers that differ from those of the list's kind. */
  overrides: readonly { level: number; start?: number }[];
}
const firstsOf = ({ id, overrides }: WordList): [counter: string, first: number][] =>
  overrides.flatMap(({ level, start }) => (start === undefined ? [] : [[`${id}-${level}`, start]]));

/**
 * Writes the numbers and bullets of lists and notes into the text. The browser draws them with CSS,
 * where they can't be measured.
 */
export function writeListMarkers(root: HTMLElement, lists: readonly WordList[] = []): void {
  // A list continues the numbers of the previous list of the same kind, unless it has its own first
  // number.
  const kinds = new Map(lists.map(({ id, abstractId }) => [id, abstractId]));
  const kindOf = (counter: string) => counter.replace(/^\w+/, (id) => kinds.get(id) ?? id);
  const firsts = new Map(lists.flatMap(firstsOf));
  const toBegin = new Set(firsts.keys());
  const counts = new Map<string, number>();
  const begin = (counter: string, before = 0) =>
    counts.set(kindOf(counter), (firsts.get(counter) ?? before + 1) - 1);

  for (const notes of root.querySelectorAll('ol'))
    for (const [at, note] of [...notes.children].entries())
      note.querySelector('p')?.prepend(`${at + 1} `);
  for (const [counter, before] of pairs(getComputedStyle(root).counterReset))
    counts.set(kindOf(counter), before);
  for (const paragraph of root.querySelectorAll('p')) {
    const { counterSet, textIndent } = getComputedStyle(paragraph);
    for (const [counter, before] of pairs(counterSet)) begin(counter, before);
    const { content, counterIncrement, fontWeight, fontStyle, color } = getComputedStyle(
      paragraph,
      '::before',
    );
    if (content === 'none' || content === 'normal') continue;
    for (const [counter, step] of pairs(counterIncrement)) {
      if (toBegin.delete(counter)) begin(counter);
      counts.set(kindOf(counter), (counts.get(kindOf(counter)) ?? 0) + step);
    }
    const text = content.replace(parts, (_all, counter, style, quoted) => {
      if (!counter) return (quoted ?? '').replace(/\\9 ?|\\a0 ?/g, ' ').replace(/\\(.)/g, '$1');
      const number = counts.get(kindOf(counter)) ?? 0;
      return written[style]?.(number) ?? `${number}`;
    });
    const marker = document.createElement('span');
    const sign = withReadableSigns(text.replaceAll('○', '•'))
      .replace(/[\uf000-\uf0ff]/g, '•')
      .trim();
    marker.textContent = sign && `${sign} `;
    // Makes the marker as wide as the indent, so that the first line starts where the other lines
    // do.
    Object.assign(marker.style, {
      display: 'inline-block',
      textIndent: '0',
      minWidth: `${Math.max(0, -Number.parseFloat(textIndent))}px`,
    });
    Object.assign(marker.style, { fontWeight, fontStyle, color });
    paragraph.prepend(marker);
    paragraph.dataset['marked'] = '';
  }
}
