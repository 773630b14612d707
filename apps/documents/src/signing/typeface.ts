import '@fontsource/mr-dafoe/400.css';
import { memoize } from 'es-toolkit';

const script = '"Mr Dafoe"';
const otherwise = 'italic Georgia, serif';

const measuring = memoize(() => document.createElement('canvas').getContext('2d')!);

/**
 * True if the handwriting font has this letter. Otherwise the browser uses the next font in the list, so the width differs between the two
 * lists.
 */
function hasLetter(letter: string): boolean {
  const context = measuring();
  const widths = ['monospace', 'serif'].map((next) => {
    context.font = `64px ${script}, ${next}`;
    return context.measureText(letter).width;
  });
  return widths[0] === widths[1];
}

/** Returns the CSS value of `font` for a size in pixels. */
export type Typeface = (size: number) => string;

const inScript: Typeface = (size) => `${size}px ${script}`;
const inAnother: Typeface = (size) => otherwise.replace('italic', `italic ${size}px`);

/** Returns one font for the whole name: the handwriting font, or another one if that isn't loaded or lacks a letter. */
export async function typefaceFor(name: string): Promise<Typeface> {
  await document.fonts.load(inScript(64), name).catch(() => undefined);
  return [...name].every(hasLetter) ? inScript : inAnother;
}

/** Returns the font size for a name. Long names get a smaller size, so that they fit. */
export function sizeFor(name: string, typeface: Typeface, width: number, usual: number): number {
  const context = measuring();
  context.font = typeface(usual);
  const needed = context.measureText(name).width;
  return needed > width ? (usual * width) / needed : usual;
}
