import fontkit, { type Font } from '@cantoo/fontkit';
import type { PDFDocument, PDFFont } from '@cantoo/pdf-lib';
import regular from '@expo-google-fonts/noto-sans/400Regular/NotoSans_400Regular.ttf?url&no-inline';
import italic from '@expo-google-fonts/noto-sans/400Regular_Italic/NotoSans_400Regular_Italic.ttf?url&no-inline';
import bold from '@expo-google-fonts/noto-sans/700Bold/NotoSans_700Bold.ttf?url&no-inline';
import boldItalic from '@expo-google-fonts/noto-sans/700Bold_Italic/NotoSans_700Bold_Italic.ttf?url&no-inline';
import { InvocationError } from '@vandrel/framework/errors';

export const typefaces = { regular, italic, bold, boldItalic };
export type TypefaceStyle = keyof typeof typefaces;

const downloads = new Map<TypefaceStyle, Promise<Uint8Array<ArrayBuffer>>>();
function loadTypeface(style: TypefaceStyle): Promise<Uint8Array<ArrayBuffer>> {
  const download = downloads.get(style) ?? fetchTypeface(typefaces[style]);
  downloads.set(style, download);
  // Forgets a failed download, so that the next call tries again.
  download.catch(() => downloads.delete(style));
  return download;
}
async function fetchTypeface(address: string): Promise<Uint8Array<ArrayBuffer>> {
  const answer = await fetch(address);
  if (!answer.ok) throw new InvocationError(`The typeface answered ${answer.status}.`);
  return new Uint8Array(await answer.arrayBuffer());
}

/**
 * Returns a font with the letters of most names. The standard PDF fonts have no "Ł", for example,
 * and would leave it out without an error.
 */
export async function embedTypeface(
  document: PDFDocument,
  style: TypefaceStyle = 'regular',
): Promise<PDFFont> {
  document.registerFontkit(fontkit);
  return document.embedFont(await loadTypeface(style), { subset: true });
}

/**
 * Returns the text in a form that the font can draw. Letters and their accents are combined, and
 * invisible characters are removed because they would appear as boxes.
 */
export const withoutUnwritableMarks = (text: string): string =>
  text.normalize('NFC').replace(/(?![\t\n\r])[\p{Cc}\p{Cf}\p{Variation_Selector}]/gu, '');

/**
 * Returns the characters that are missing in the font, each once. In the file, they would appear as
 * empty boxes.
 */
export async function missingLetters(texts: readonly string[]): Promise<string> {
  const font = (await fontkit.create(await loadTypeface('regular'))) as Font;
  const codesInFont = new Set(font.characterSet);
  const letters = new Set(withoutUnwritableMarks(texts.join('')).replace(/\s/g, ''));
  const missing = [...letters].filter((letter) => !codesInFont.has(letter.codePointAt(0)!));
  return missing.join('');
}
