import fontkit from '@cantoo/fontkit';
import { PDFDocument, type PDFFont, type PDFPage } from '@cantoo/pdf-lib';
import notoSans from '@expo-google-fonts/noto-sans/400Regular/NotoSans_400Regular.ttf?inline';
import { fieldKinds, signatureFieldNames } from '@vandrel/pdf/fields';
import { formEngine } from '@vandrel/pdf/write';

export type Bytes = Uint8Array<ArrayBuffer>;

/** The width of a US Letter page, in points. */
export const paperWidth = 612;
export const paperHeight = 792;
export const paperMargin = 72;
const titleSize = 20;

interface Text {
  title: string;
  lines: readonly string[];
}

/** Writes a title and lines, beginning at the upper left corner. */
export function writePdfText(page: PDFPage, { title, lines }: Text, font?: PDFFont): void {
  page.moveTo(paperMargin, paperHeight - paperMargin);
  page.drawText(title, {
    size: titleSize,
    maxWidth: paperWidth - 2 * paperMargin,
    lineHeight: 24,
    font,
  });
  page.moveDown(60);
  // Empty lines would be skipped, so they get a space.
  page.drawText(lines.map((line) => line || ' ').join('\n'), {
    size: 11,
    lineHeight: 17,
    maxWidth: paperWidth - 2 * paperMargin,
    font,
  });
}

/**
 * Embeds a font that has the letters of all names. The standard fonts don't have letters such as
 * "Ł", and leave them out silently.
 */
export function embedTypeface(document: PDFDocument): Promise<PDFFont> {
  document.registerFontkit(fontkit);
  return document.embedFont(notoSans, { subset: true });
}

/** Without this option, the library draws form fields again in a standard font. */
export const savePdf = (document: PDFDocument): Promise<Bytes> =>
  document.save({ updateFieldAppearances: false });

export interface Stamp {
  /** A PNG as a "data:" address. */
  picture: string;
  signer: string;
  signedOn: Date;
  /** 1 for the person who signs first, 2 for the second one. */
  order: 1 | 2;
}

/**
 * Adds a signature to the file's signature field. If there is none, it is added on a new last page.
 */
export async function withSignature(
  file: Uint8Array,
  { picture, signer, signedOn, order }: Stamp,
): Promise<Bytes> {
  const { fields } = await formEngine.read(file);
  const signatureFields = fields.filter(({ kind }) => kind === fieldKinds.signature);
  const [firstName, secondName] = signatureFieldNames;
  const wantedName = order === 1 ? firstName : secondName;
  // The first signer can also use a field with any other name.
  const field =
    signatureFields.find(({ name }) => name === wantedName) ??
    (order === 1 ? signatureFields.find(({ name }) => name !== secondName) : undefined);
  if (field) return formEngine.stamp(file, field.name, picture);

  const document = await PDFDocument.load(file);
  const page = document.addPage([paperWidth, paperHeight]);
  const spaceForPicture = Array<string>(6).fill('');
  const time = `${signedOn.toISOString().slice(0, 16).replace('T', ' ')} UTC`;
  writePdfText(
    page,
    { title: 'Signature', lines: [...spaceForPicture, signer, time] },
    await embedTypeface(document),
  );
  const image = await document.embedPng(picture);
  page.drawImage(image, {
    x: paperMargin,
    y: paperHeight - paperMargin - 150,
    ...image.scaleToFit(240, 80),
  });
  return savePdf(document);
}
