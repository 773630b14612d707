import { PDFDocument, type PDFFont, type PDFPage } from '@cantoo/pdf-lib';
import {
  type FieldData,
  fieldKinds,
  secondSignerTypes,
  signatureFieldNames,
} from '@vandrel/pdf/fields';
import { formEngine, type PlacedField } from '@vandrel/pdf/write';
import {
  type Bytes,
  embedTypeface,
  paperHeight,
  paperMargin,
  paperWidth,
  savePdf,
  writePdfText,
} from '@vandrel/sandbox/pdf';

const look = { textSize: '12', textColorLabel: 'black', hexColor: '#000000' };
const lineHeight = 40;

/**
 * Creates a field that the portal fills in with the reader's data. `smartFieldId` is an id of
 * `personal-values.ts`.
 */
const personal = (name: string, smartFieldId: string): FieldData => ({
  type: fieldKinds.text,
  name,
  isSmartField: 'true',
  smartFieldId,
  smartFieldName: name,
});
const custom = (name: string, customFieldId: string): FieldData => ({
  type: fieldKinds.custom,
  name,
  isCustomField: 'true',
  customFieldId,
  customFieldName: name,
});
const typed = (name: string): FieldData => ({ type: fieldKinds.text, name, isRequired: 'true' });
const ticked = (name: string): FieldData => ({ type: fieldKinds.button, name });

/**
 * Places the fields below one another, each next to its name, and the signature fields at the
 * bottom.
 */
function placedOn(
  page: PDFPage,
  font: PDFFont,
  fields: readonly FieldData[],
  signers: 1 | 2,
): PlacedField[] {
  const lines = fields.map((data, index) => {
    const y = 218 + index * lineHeight;
    const name = data.name!;
    page.drawText(name, { x: paperMargin, y: paperHeight - y - 16, size: 11, font });
    const size =
      data.type === fieldKinds.button ? { width: 16, height: 16 } : { width: 260, height: 22 };
    const box = { page: 1, x: paperMargin + 160, y, ...size };
    return {
      id: '',
      box,
      data: { elementId: name.toLowerCase().replaceAll(' ', '-'), ...look, ...data },
    };
  });
  const signatures = signatureFieldNames.slice(0, signers).map((elementId, index) => {
    const box = {
      page: 1,
      x: paperMargin + index * 250,
      y: paperHeight - paperMargin - 100,
      width: 220,
      height: 60,
    };
    const name = index === 0 ? 'Signature' : 'Signature of your supervisor';
    page.drawText(name, { x: box.x, y: paperMargin + 24, size: 9, font });
    const signer = index === 1 && { signerType: secondSignerTypes.supervisor };
    return {
      id: '',
      box,
      data: { type: fieldKinds.signature, name, elementId, isRequired: 'true', ...signer },
    };
  });
  return [...lines, ...signatures];
}

const form =
  (lines: readonly string[], fields: readonly FieldData[], signers: 1 | 2 = 1) =>
  async (title: string): Promise<Bytes> => {
    const document = await PDFDocument.create();
    const font = await embedTypeface(document);
    const page = document.addPage([paperWidth, paperHeight]);
    writePdfText(page, { title, lines }, font);
    const add = placedOn(page, font, fields, signers);
    return formEngine.change(await savePdf(document), { add });
  };

export const sampleForms = {
  contract: form(
    ['You start on the day below. This contract says what we’ve agreed on.'],
    [
      personal('Full name', 'FULL_NAME'),
      personal('Position', 'POSITION'),
      personal('First day', 'RECENT_HIRE_DATE'),
      personal('Pay', 'PAY_RATE_1'),
    ],
  ),
  clothes: form(
    ['We order work clothes once a year.'],
    [
      personal('Full name', 'FULL_NAME'),
      custom('Shirt size', '101'),
      typed('Name on the apron'),
      ticked('I bring my own shoes'),
    ],
  ),
  equipment: form(
    ['You get a device for work and return it when you leave. Your supervisor signs after you.'],
    [personal('Full name', 'FULL_NAME'), personal('Location', 'LOCATION'), typed('Serial number')],
    2,
  ),
};
