import '@fontsource/mr-dafoe/400.css';
import { memoize } from 'es-toolkit';

const script = '"Mr Dafoe"';
const otherwise = 'italic Georgia, serif';

const measuring = memoize(() => document.createElement('canvas').getContext('2d')!);

/** Where a typeface lacks a letter, the next one draws it: then it is as wide as the next one makes it. */
function hasLetter(letter: string): boolean {
  const context = measuring();
  const widths = ['monospace', 'serif'].map((next) => {
    context.font = `64px ${script}, ${next}`;
    return context.measureText(letter).width;
  });
  return widths[0] === widths[1];
}

/** As in CSS, with a size: `fontOf(40)`. */
export type Typeface = (size: number) => string;

const inScript: Typeface = (size) => `${size}px ${script}`;
const inAnother: Typeface = (size) => otherwise.replace('italic', `italic ${size}px`);

/** One for the whole name: handwriting, unless that lacks one of its letters, or has not come. */
export async function typefaceFor(name: string): Promise<Typeface> {
  await document.fonts.load(inScript(64), name).catch(() => undefined);
  return [...name].every(hasLetter) ? inScript : inAnother;
}

/** Long names are written smaller, short ones never larger. */
export function sizeFor(name: string, typeface: Typeface, width: number, usual: number): number {
  const context = measuring();
  context.font = typeface(usual);
  const needed = context.measureText(name).width;
  return needed > width ? (usual * width) / needed : usual;
}
