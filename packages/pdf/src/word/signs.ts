/** Symbols that Word takes from special fonts, by font and character code. */
const signsByTypeface: Record<string, Record<string, string>> = {
  Wingdings: {
    '6F': '☐',
    '71': '☐',
    '78': '☒',
    A8: '☐',
    FD: '☒',
    FE: '☑',
    FB: '✗',
    FC: '✓',
    DF: '←',
    E0: '→',
    E8: '→',
    '6C': '•',
    '6E': '•',
    '76': '•',
    A7: '•',
    D8: '•',
  },
  'Wingdings 2': { '4F': '✗', '50': '✓', '51': '☒', '52': '☑', '53': '☒', '54': '☒', A3: '☐' },
  Symbol: { A3: '≤', AE: '→', B0: '°', B1: '±', B3: '≥', B4: '×', B7: '•', B8: '÷' },
};
/** Returns unknown symbols as private characters, which are reported as missing later. */
function signIn(typeface: string | null | undefined, code: number): string {
  const codeInFont = code % 0x100;
  const hexCode = codeInFont.toString(16).toUpperCase().padStart(2, '0');
  const sign = signsByTypeface[typeface ?? '']?.[hexCode];
  return sign ?? String.fromCharCode(0xf000 + codeInFont);
}

/** Replaces symbols of special fonts with normal characters, because the PDF uses only one font. */
export function writeSymbols(file: XMLDocument): void {
  for (const sign of file.querySelectorAll('sym')) {
    const text = file.createElementNS(sign.namespaceURI, 't');
    const code = Number.parseInt(sign.getAttribute('w:char') ?? '', 16);
    text.textContent = signIn(sign.getAttribute('w:font'), code);
    sign.replaceWith(text);
  }
  for (const text of file.querySelectorAll('r > t')) {
    if (!/[\uf020-\uf0ff]/.test(text.textContent)) continue;
    const typeface = text.parentElement!.querySelector('rFonts')?.getAttribute('w:ascii');
    text.textContent = text.textContent.replace(/[\uf020-\uf0ff]/g, (sign) =>
      signIn(typeface, sign.charCodeAt(0)),
    );
  }
}

/**
 * Writes the values of old form fields, such as check boxes and lists, into the text. The file
 * stores them separately, and only Word displays them.
 */
export function writeChosenOptions(file: XMLDocument): void {
  for (const choice of file.querySelectorAll('ffData > checkBox, ffData > ddList')) {
    const run = choice.closest('r')!;
    const text = file.createElementNS(run.namespaceURI, 't');
    text.textContent = choice.localName === 'checkBox' ? boxOf(choice) : chosenIn(choice);
    const newRun = run.cloneNode() as Element;
    const properties = run.querySelector('rPr');
    if (properties) newRun.append(properties.cloneNode(true));
    newRun.append(text);
    run.before(newRun);
  }
}

const numberIn = (parent: Element, name: string) =>
  parent.querySelector(name)?.getAttribute('w:val');

function boxOf(box: Element): string {
  const state = box.querySelector('checked') ?? box.querySelector('default');
  const isTicked = state && !/^(0|false|off)$/.test(state.getAttribute('w:val') ?? '');
  return isTicked ? '☒' : '☐';
}
function chosenIn(list: Element): string {
  const chosen = Number(numberIn(list, 'result') ?? numberIn(list, 'default') ?? 0);
  return list.querySelectorAll('listEntry')[chosen]?.getAttribute('w:val') ?? '';
}
