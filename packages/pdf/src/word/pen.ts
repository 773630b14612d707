import {
  type Color,
  type PDFDocument,
  type PDFFont,
  type PDFImage,
  type PDFPage,
  rgb,
} from '@cantoo/pdf-lib';
import { embedTypeface, type TypefaceStyle, withoutUnwritableMarks } from '../write/typeface';
import type { Piece } from './pieces';

/** The size of a CSS pixel in PDF points. */
const pointsPerPixel = 72 / 96;
/** The highest resolution of pictures in the PDF, in pixels per CSS pixel. */
const highestResolution = 3;

/** Converts a CSS colour such as "rgb(255, 0, 0)". */
const colourOf = (text: string): Color => {
  const [red = 0, green = 0, blue = 0] = (text.match(/[\d.]+/g) ?? []).map(Number);
  return rgb(red / 255, green / 255, blue / 255);
};

type Line = readonly [fromX: number, fromY: number, toX: number, toY: number];
const frame: readonly Line[] = [
  [0, 0, 1, 0],
  [1, 0, 1, 1],
  [1, 1, 0, 1],
  [0, 1, 0, 0],
];
const cross: readonly Line[] = [
  [0, 0, 1, 1],
  [0, 1, 1, 0],
];
const tick: readonly Line[] = [
  [0, 0.4, 0.35, 0],
  [0.35, 0, 1, 1],
];
/**
 * Characters that are missing in the font but change the meaning of a sentence. They are drawn as
 * lines, and spaces in the text leave room for them.
 */
const linesByCharacter: Readonly<Record<string, readonly Line[]>> = {
  '☐': frame,
  '□': frame,
  '☑': [...frame, ...cross],
  '☒': [...frame, ...cross],
  '✓': tick,
  '✔': tick,
  '✗': cross,
  '✘': cross,
  '≥': [
    [0.1, 1, 0.9, 0.65],
    [0.9, 0.65, 0.1, 0.3],
    [0.1, 0.05, 0.9, 0.05],
  ],
  '≤': [
    [0.9, 1, 0.1, 0.65],
    [0.1, 0.65, 0.9, 0.3],
    [0.1, 0.05, 0.9, 0.05],
  ],
  '→': [
    [0, 0.4, 1, 0.4],
    [0.65, 0.7, 1, 0.4],
    [0.65, 0.1, 1, 0.4],
  ],
};
/** Leaves room for a character that is drawn as lines. */
const blanks = '   ';

interface Typeface {
  font: PDFFont;
  letters: ReadonlySet<number>;
}

/** Draws on PDF pages. Positions and sizes are in CSS pixels. */
export class Pen {
  /** Characters that are missing in the font and were left out. */
  readonly missingLetters = new Set<string>();
  private readonly fonts = new Map<TypefaceStyle, Typeface>();
  private readonly pictures = new Map<HTMLImageElement, PDFImage>();

  constructor(private readonly document: PDFDocument) {}

  async draw(pieces: readonly Piece[], width: number, height: number): Promise<void> {
    const page = this.document.addPage([width * pointsPerPixel, height * pointsPerPixel]);
    for (const piece of pieces) {
      const area = {
        x: piece.x * pointsPerPixel,
        y: (height - piece.y - piece.height) * pointsPerPixel,
        width: piece.width * pointsPerPixel,
        height: piece.height * pointsPerPixel,
      };
      if (piece.kind === 'surface') page.drawRectangle({ ...area, color: colourOf(piece.colour) });
      else if (piece.kind === 'picture')
        page.drawImage(await this.pictureOf(piece.picture, piece.width), area);
      else
        this.write(page, piece.text, await this.typefaceOf(piece.style), {
          ...area,
          size: piece.size * pointsPerPixel,
          color: colourOf(piece.colour),
        });
    }
  }

  private write(
    page: PDFPage,
    text: string,
    { font, letters }: Typeface,
    area: { x: number; y: number; height: number; size: number; color: Color },
  ): void {
    const { x, height, size, color } = area;
    const textHeight = font.heightAtSize(size);
    const heightBelowLine = textHeight - font.heightAtSize(size, { descender: false });
    // The text is centred in its area. `y` is the line on which the letters stand.
    const y = area.y + (height - textHeight) / 2 + heightBelowLine;
    let line = '';
    for (const letter of withoutUnwritableMarks(text).replace(/\s/g, ' ')) {
      if (letters.has(letter.codePointAt(0)!)) line += letter;
      else if (linesByCharacter[letter]) {
        const side = size * 0.7;
        const left = x + font.widthOfTextAtSize(line, size);
        for (const [fromX, fromY, toX, toY] of linesByCharacter[letter])
          page.drawLine({
            start: { x: left + fromX * side, y: y + fromY * side },
            end: { x: left + toX * side, y: y + toY * side },
            thickness: 0.75,
            color,
          });
        line += blanks;
      } else this.missingLetters.add(letter);
    }
    page.drawText(line, { x, y, size, font, color });
  }

  private async typefaceOf(style: TypefaceStyle): Promise<Typeface> {
    const loadedTypeface = this.fonts.get(style);
    if (loadedTypeface) return loadedTypeface;
    const font = await embedTypeface(this.document, style);
    const typeface = { font, letters: new Set(font.getCharacterSet()) };
    this.fonts.set(style, typeface);
    return typeface;
  }

  private async pictureOf(picture: HTMLImageElement, shownWidth: number): Promise<PDFImage> {
    const embeddedPicture = this.pictures.get(picture);
    if (embeddedPicture) return embeddedPicture;
    const width = Math.min(picture.naturalWidth, Math.ceil(shownWidth * highestResolution));
    const canvas = Object.assign(document.createElement('canvas'), {
      width,
      height: (width * picture.naturalHeight) / picture.naturalWidth,
    });
    const pen = canvas.getContext('2d')!;
    pen.fillStyle = 'white';
    pen.fillRect(0, 0, canvas.width, canvas.height);
    pen.drawImage(picture, 0, 0, canvas.width, canvas.height);
    const image = await this.document.embedJpg(canvas.toDataURL('image/jpeg', 0.92));
    this.pictures.set(picture, image);
    return image;
  }
}
