/** The signs that Word takes from typefaces of its own, by their numbers there. */
const signs: Record<string, string> = {
  '\uf0b7': '•',
  '\uf0a7': '•',
  '\uf0d8': '•',
  '\uf0fc': '•',
  '\uf076': '•',
  '\uf0a8': '☐',
  '\uf06f': '☐',
  '\uf0fe': '☒',
  // Somebody chooses one of several.
  '○': '☐',
};
/** Points of other programs' lists, which the typeface lacks. */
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
  number > 0 ? letters(Math.floor((number - 1) / 26)) + String.fromCharCode(97 + ((number - 1) % 26)) : '';
const written: Record<string, (number: number) => string> = {
  'lower-alpha': letters,
  'upper-alpha': (number) => letters(number).toUpperCase(),
  'lower-roman': roman,
  'upper-roman': (number) => roman(number).toUpperCase(),
  'decimal-leading-zero': (number) => `${number}`.padStart(2, '0'),
  // Such as headings of LibreOffice.
  none: () => '',
};

/** By the ids of the lists and their levels, such as "3-0". */
const pairs = (list: string) =>
  Array.from(list.matchAll(/num-(\S+)\s+(-?\d+)/g), ([, counter, number]) => [counter!, Number(number)] as const);

/** Of what stands before a paragraph: numbers, with the counter and the style of each, and text. */
const parts = /counter\([^,)]*num-([^,)]+)(?:,\s*([\w-]+))?\)|"((?:[^"\\]|\\.)*)"|\s+/g;

/** As Word keeps it. */
export interface WordList {
  id: string;
  abstractId: string;
  /** Its own first numbers. */
  overrides: readonly { level: number; start?: number }[];
}
const firstsOf = ({ id, overrides }: WordList): [counter: string, first: number][] =>
  overrides.flatMap(({ level, start }) => (start === undefined ? [] : [[`${id}-${level}`, start]]));

/** The numbers and points of lists and notes are drawn by the browser alone, where nothing can be measured: here they become text. */
export function writeListMarkers(root: HTMLElement, lists: readonly WordList[] = []): void {
  // Lists of one kind count on where another has ended, unless they have a first number of their own.
  const kinds = new Map(lists.map(({ id, abstractId }) => [id, abstractId]));
  const kindOf = (counter: string) => counter.replace(/^\w+/, (id) => kinds.get(id) ?? id);
  const firsts = new Map(lists.flatMap(firstsOf));
  const toBegin = new Set(firsts.keys());
  const counts = new Map<string, number>();
  const begin = (counter: string, before = 0) => counts.set(kindOf(counter), (firsts.get(counter) ?? before + 1) - 1);

  for (const notes of root.querySelectorAll('ol'))
    for (const [at, note] of [...notes.children].entries()) note.querySelector('p')?.prepend(`${at + 1} `);
  for (const [counter, before] of pairs(getComputedStyle(root).counterReset)) counts.set(kindOf(counter), before);
  for (const paragraph of root.querySelectorAll('p')) {
    const { counterSet, textIndent } = getComputedStyle(paragraph);
    for (const [counter, before] of pairs(counterSet)) begin(counter, before);
    const { content, counterIncrement, fontWeight, fontStyle, color } = getComputedStyle(paragraph, '::before');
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
    // What follows begins where the lines below it do.
    Object.assign(marker.style, { display: 'inline-block', textIndent: '0', minWidth: `${Math.max(0, -Number.parseFloat(textIndent))}px` });
    Object.assign(marker.style, { fontWeight, fontStyle, color });
    paragraph.prepend(marker);
    paragraph.dataset['marked'] = '';
  }
}
