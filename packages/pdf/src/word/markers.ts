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
};
export const readable = (text: string): string => text.replace(/[\uf000-\uf0ff]/g, (sign) => signs[sign] ?? '');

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
};

const pairs = (list: string) => Array.from(list.matchAll(/([^\s]+)\s+(-?\d+)/g), ([, name, number]) => [name!, Number(number)] as const);

/** The numbers and points of lists are drawn by the browser alone, where nothing can be measured: here they become text. */
export function writeMarkers(root: HTMLElement): void {
  const counts = new Map(pairs(getComputedStyle(root).counterReset));
  for (const paragraph of root.querySelectorAll('p')) {
    const { counterSet, textIndent } = getComputedStyle(paragraph);
    for (const [name, number] of pairs(counterSet)) counts.set(name, number);
    const { content, counterIncrement, fontWeight, fontStyle, color } = getComputedStyle(paragraph, '::before');
    if (content === 'none' || content === 'normal') continue;
    for (const [name, number] of pairs(counterIncrement)) counts.set(name, (counts.get(name) ?? 0) + number);
    const text = content.replace(/counter\(([^,)]+)(?:,\s*([\w-]+))?\)|"((?:[^"\\]|\\.)*)"|\s+/g, (_all, name, style, quoted) => {
      if (!name) return (quoted ?? '').replace(/\\9 ?|\\a0 ?/g, ' ').replace(/\\(.)/g, '$1');
      const number = counts.get(name) ?? 0;
      return written[style]?.(number) ?? `${number}`;
    });
    const marker = document.createElement('span');
    marker.textContent = `${readable(text).trim()} `;
    // What follows begins where the lines below it do.
    Object.assign(marker.style, { display: 'inline-block', textIndent: '0', minWidth: `${Math.max(0, -Number.parseFloat(textIndent))}px` });
    Object.assign(marker.style, { fontWeight, fontStyle, color });
    paragraph.prepend(marker);
    paragraph.dataset['marked'] = '';
  }
}
