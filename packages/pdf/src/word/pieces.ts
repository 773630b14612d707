import type { TypefaceStyle } from '../write/typeface';
import { withReadableSigns } from './markers';

interface Area {
  x: number;
  y: number;
  width: number;
  height: number;
}
interface Words extends Area {
  kind: 'words';
  text: string;
  style: TypefaceStyle;
  size: number;
  colour: string;
}
/** A background or a border. */
interface Surface extends Area {
  kind: 'surface';
  colour: string;
}
interface Picture extends Area {
  kind: 'picture';
  picture: HTMLImageElement;
  /** True for a picture before or behind the text, around which no text flows. */
  isFree: boolean;
}
/**
 * A part of the drawing, in pixels from the start of the section. Only surfaces may be split at the
 * end of a page.
 */
export type Piece = Words | Surface | Picture;

/** Selects the elements that contain a picture before or behind the text. */
export const floatingPictureSelector = 'div[style*="width: 0px; height: 0px"]';
const invisibleColour = /^rgba\(.*, 0\)$|^transparent$/;

/** Returns all visible parts of an element, in drawing order. */
export function piecesOf(element: Element, origin: DOMRect): Piece[] {
  const relativeToOrigin = ({ x, y, width, height }: Area): Area => ({
    x: x - origin.x,
    y: y - origin.y,
    width,
    height,
  });
  const surfaces: Piece[] = [];
  const others: Piece[] = [];
  for (const part of [element, ...element.querySelectorAll('*')]) {
    const style = getComputedStyle(part);
    if (part instanceof HTMLImageElement && part.naturalWidth > 0)
      others.push({
        kind: 'picture',
        picture: part,
        isFree: part.closest(floatingPictureSelector) !== null,
        ...relativeToOrigin(part.getBoundingClientRect()),
      });
    for (const area of part.getClientRects())
      surfaces.push(...surfacesOf(relativeToOrigin(area), style));
    for (const node of part.childNodes)
      if (node instanceof Text) others.push(...wordsOf(node, style, relativeToOrigin));
  }
  return [...surfaces, ...others].filter(({ width, height }) => width > 0 && height > 0);
}

function surfacesOf({ x, y, width, height }: Area, style: CSSStyleDeclaration): Surface[] {
  const found: Surface[] = [];
  const add = (area: Area, colour: string) => {
    if (!invisibleColour.test(colour)) found.push({ kind: 'surface', ...area, colour });
  };
  add({ x, y, width, height }, style.backgroundColor);
  const borderWidthOf = (side: 'Top' | 'Right' | 'Bottom' | 'Left') =>
    /none|hidden/.test(style[`border${side}Style`])
      ? 0
      : Number.parseFloat(style[`border${side}Width`]);
  const top = borderWidthOf('Top');
  const right = borderWidthOf('Right');
  const bottom = borderWidthOf('Bottom');
  const left = borderWidthOf('Left');
  // Neighbouring table cells share their borders, so half of each border lies outside of the cell.
  const shareOutside =
    style.display === 'table-cell' && style.borderCollapse === 'collapse' ? 0.5 : 0;
  if (top) add({ x, y: y - top * shareOutside, width, height: top }, style.borderTopColor);
  if (bottom)
    add(
      { x, y: y + height - bottom * (1 - shareOutside), width, height: bottom },
      style.borderBottomColor,
    );
  if (left) add({ x: x - left * shareOutside, y, width: left, height }, style.borderLeftColor);
  if (right)
    add(
      { x: x + width - right * (1 - shareOutside), y, width: right, height },
      style.borderRightColor,
    );
  return found;
}

/** Returns the words of a text with their positions. A text on a single line is one piece. */
function wordsOf(
  node: Text,
  style: CSSStyleDeclaration,
  relativeToOrigin: (area: Area) => Area,
): Piece[] {
  const range = document.createRange();
  range.selectNodeContents(node);
  const isOneLine = range.getClientRects().length === 1 && style.textAlign !== 'justify';
  const look = {
    style: styleOf(style),
    size: Number.parseFloat(style.fontSize),
    colour: style.color,
  };
  const lineHeights = lineHeightsOf(node);
  const areasOf = (index: number, { length }: string) => {
    range.setStart(node, index);
    range.setEnd(node, index + length);
    return range.getClientRects();
  };
  // Splits a word into letters if it is longer than a line, such as a URL.
  const partsOf = ({ 0: word, index }: RegExpExecArray) => {
    const fitsOnLine = isOneLine || areasOf(index, word.trimEnd()).length < 2;
    if (fitsOnLine) return [{ word, index }];
    return Array.from(word.matchAll(/./gsu), (letter) => ({
      word: letter[0],
      index: index + letter.index,
    }));
  };
  const words = Array.from(node.data.matchAll(isOneLine ? /[\s\S]+/g : /\S+\s*|\s+/g));
  return words.flatMap(partsOf).flatMap(({ word, index }) => {
    const [area] = areasOf(index, word);
    if (!area) return [];
    const text = style.textTransform === 'uppercase' ? word.toUpperCase() : word;
    const position = relativeToOrigin(area);
    const lines = lineHeights.map(
      (lineHeight): Piece => ({
        kind: 'surface',
        ...position,
        y: position.y + position.height * lineHeight,
        height: 1,
        colour: look.colour,
      }),
    );
    return [...lines, { kind: 'words', text: withReadableSigns(text), ...position, ...look }];
  });
}

function styleOf({ fontWeight, fontStyle }: CSSStyleDeclaration): TypefaceStyle {
  const isItalic = fontStyle !== 'normal';
  const isBold = Number(fontWeight) >= 600;
  if (isBold) return isItalic ? 'boldItalic' : 'bold';
  return isItalic ? 'italic' : 'regular';
}

/**
 * Returns the heights of lines through or below the text, as a share of the text height. The
 * browser draws them for the element that defines them, so all parent elements are checked.
 */
function lineHeightsOf(node: Text): number[] {
  const found = new Set<number>();
  for (
    let element = node.parentElement;
    element && element.tagName !== 'P';
    element = element.parentElement
  ) {
    const { textDecorationLine } = getComputedStyle(element);
    if (textDecorationLine.includes('underline')) found.add(0.88);
    if (textDecorationLine.includes('line-through')) found.add(0.58);
  }
  return [...found];
}
