/** Symbols that Word takes from special fonts, by font and character code. */
const typefaces: Record<string, Record<string, string>> = {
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
const signIn = (typeface: string | null | undefined, code: number): string =>
  typefaces[typeface ?? '']?.[(code % 0x100).toString(16).toUpperCase().padStart(2, '0')] ??
  String.fromCharCode(0xf000 + (code % 0x100));

/** Replaces symbols of special fonts with normal characters, because the PDF uses only one font. */
export function writeSymbols(file: XMLDocument): void {
  for (const sign of file.querySelectorAll('sym')) {
    const text = file.createElementNS(sign.namespaceURI, 't');
    text.textContent = signIn(
      sign.getAttribute('w:font'),
      Number.parseInt(sign.getAttribute('w:char') ?? '', 16),
    );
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
    const written = run.cloneNode() as Element;
    written.append(
      ...[run.querySelector('rPr')?.cloneNode(true), text].filter((one) => one !== undefined),
    );
    run.before(written);
  }
}

const numberIn = (parent: Element, name: string) =>
  parent.querySelector(name)?.getAttribute('w:val');

function boxOf(box: Element): string {
  const state = box.querySelector('checked') ?? box.querySelector('default');
  return state && !/^(0|false|off)$/.test(state.getAttribute('w:val') ?? '') ? '☒' : '☐';
}
function chosenIn(list: Element): string {
  const chosen = Number(numberIn(list, 'result') ?? numberIn(list, 'default') ?? 0);
  return list.querySelectorAll('listEntry')[chosen]?.getAttribute('w:val') ?? '';
}
