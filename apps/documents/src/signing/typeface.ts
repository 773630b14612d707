import '@fontsource/mr-dafoe/400.css';
import { memoize } from 'es-toolkit';

const handwriting = '"Mr Dafoe"';

const measuring = memoize(() => document.createElement('canvas').getContext('2d')!);

/**
 * True if the handwriting font has this letter. Otherwise the browser uses the next font in the
 * list, so the width differs between the two lists.
 */
function hasLetter(letter: string): boolean {
  const context = measuring();
  const widthWithNext = (nextFont: string) => {
    context.font = `64px ${handwriting}, ${nextFont}`;
    return context.measureText(letter).width;
  };
  return widthWithNext('monospace') === widthWithNext('serif');
}

/** Returns the CSS value of `font` for a size in pixels. */
export type Typeface = (size: number) => string;

const inHandwriting: Typeface = (size) => `${size}px ${handwriting}`;
const inItalics: Typeface = (size) => `italic ${size}px Georgia, serif`;

/**
 * Returns one font for the whole name: the handwriting font, or another one if that isn't loaded or
 * lacks a letter.
 */
export async function typefaceFor(name: string): Promise<Typeface> {
  await document.fonts.load(inHandwriting(64), name).catch(() => undefined);
  return [...name].every(hasLetter) ? inHandwriting : inItalics;
}

/** Returns the font size for a name. Long names get a smaller size, so that they fit. */
export function sizeFor(name: string, typeface: Typeface, room: number, usualSize: number): number {
  const context = measuring();
  context.font = typeface(usualSize);
  const { width } = context.measureText(name);
  return width > room ? (usualSize * room) / width : usualSize;
}
