/** Replaces the symbols of Word's own fonts, by their character codes in these fonts. */
const readableSigns: Record<string, string> = {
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
const bullets = /[●■▪◦◆➢➤❖]/g;
export const withReadableSigns = (text: string): string =>
  text.replace(bullets, '•').replace(/[\uf000-\uf0ff○]/g, (sign) => readableSigns[sign] ?? sign);

const romanNumerals: [letters: string, value: number][] = [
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
const asRoman = (number: number): string => {
  const largest = romanNumerals.find(([, value]) => value <= number);
  if (!largest) return '';
  const [letters, value] = largest;
  return letters + asRoman(number - value);
};
/** Returns "a" to "z", and then "aa", "ab" and so on. */
const asLetters = (number: number): string => {
  if (number <= 0) return '';
  const lastLetter = String.fromCharCode(97 + ((number - 1) % 26));
  return asLetters(Math.floor((number - 1) / 26)) + lastLetter;
};
/** How numbers are written in each CSS list style. */
const numberFormats: Record<string, (number: number) => string> = {
  'lower-alpha': asLetters,
  'upper-alpha': (number) => asLetters(number).toUpperCase(),
  'lower-roman': asRoman,
  'upper-roman': (number) => asRoman(number).toUpperCase(),
  'decimal-leading-zero': (number) => `${number}`.padStart(2, '0'),
  // For example headings from LibreOffice.
  none: () => '',
};

/**
 * Returns the counters in a CSS property, with their numbers. A counter is named by the id of its
 * list and the level, such as "3-0".
 */
const countersIn = (property: string) =>
  Array.from(
    property.matchAll(/num-(\S+)\s+(-?\d+)/g),
    ([, counter, number]) => [counter!, Number(number)] as const,
  );

/**
 * Finds the parts of a list marker, as CSS `content` describes it: numbers, with their counter and
 * style, and text.
 */
const markerParts = /counter\([^,)]*num-([^,)]+)(?:,\s*([\w-]+))?\)|"((?:[^"\\]|\\.)*)"|\s+/g;

export interface WordList {
  id: string;
  abstractId: string;
  /** First numbers that differ from those of the list's kind. */
  overrides: readonly { level: number; start?: number }[];
}
const firstNumbersOf = ({ id, overrides }: WordList): [counter: string, first: number][] =>
  overrides.flatMap(({ level, start }) => (start === undefined ? [] : [[`${id}-${level}`, start]]));

/**
 * Writes the numbers and bullets of lists and notes into the text. The browser draws them with CSS,
 * where they can't be measured.
 */
export function writeListMarkers(root: HTMLElement, lists: readonly WordList[] = []): void {
  // A list continues the numbers of the previous list of the same kind, unless it has its own first
  // number.
  const kindById = new Map(lists.map(({ id, abstractId }) => [id, abstractId]));
  const kindOf = (counter: string) => counter.replace(/^\w+/, (id) => kindById.get(id) ?? id);
  const firstNumbers = new Map(lists.flatMap(firstNumbersOf));
  const unstartedCounters = new Set(firstNumbers.keys());
  /** The last number of each kind of list. */
  const counts = new Map<string, number>();
  const startCounter = (counter: string, numberBefore = 0) => {
    const firstNumber = firstNumbers.get(counter) ?? numberBefore + 1;
    counts.set(kindOf(counter), firstNumber - 1);
  };

  for (const notes of root.querySelectorAll('ol'))
    for (const [index, note] of [...notes.children].entries())
      note.querySelector('p')?.prepend(`${index + 1} `);
  for (const [counter, numberBefore] of countersIn(getComputedStyle(root).counterReset))
    counts.set(kindOf(counter), numberBefore);
  for (const paragraph of root.querySelectorAll('p')) {
    const { counterSet, textIndent } = getComputedStyle(paragraph);
    for (const [counter, numberBefore] of countersIn(counterSet))
      startCounter(counter, numberBefore);
    const { content, counterIncrement, fontWeight, fontStyle, color } = getComputedStyle(
      paragraph,
      '::before',
    );
    if (content === 'none' || content === 'normal') continue;
    for (const [counter, step] of countersIn(counterIncrement)) {
      if (unstartedCounters.delete(counter)) startCounter(counter);
      counts.set(kindOf(counter), (counts.get(kindOf(counter)) ?? 0) + step);
    }
    const text = content.replace(markerParts, (_all, counter, style, quoted) => {
      if (!counter) return (quoted ?? '').replace(/\\9 ?|\\a0 ?/g, ' ').replace(/\\(.)/g, '$1');
      const number = counts.get(kindOf(counter)) ?? 0;
      return numberFormats[style]?.(number) ?? `${number}`;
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
