import {
  EncryptedPDFError,
  ParseSpeeds,
  PDFArray,
  PDFDict,
  PDFDocument,
  type PDFField,
  PDFInvalidObject,
  type PDFPage,
  PDFRef,
  PDFSignature,
  PDFStream,
  PDFWidgetAnnotation,
} from '@cantoo/pdf-lib';
import { UnreadableFileError } from '../pages/faults';

export type Bytes = Uint8Array<ArrayBuffer>;

const loadOptions = { updateMetadata: false, parseSpeed: ParseSpeeds.Medium };

export async function openPdf(
  file: Uint8Array,
): Promise<{ document: PDFDocument; isProtected: boolean }> {
  try {
    const document = await PDFDocument.load(file, loadOptions);
    const isSigned = fieldsOf(document).some(
      (field) => field instanceof PDFSignature && field.acroField.V() !== undefined,
    );
    if (!isSigned) return { document, isProtected: false };
    // A signed file must not be changed, so changes are appended to it.
    const appendable = await PDFDocument.load(file, { ...loadOptions, forIncrementalUpdate: true });
    return { document: appendable, isProtected: false };
  } catch (error) {
    if (!(error instanceof EncryptedPDFError)) throw new UnreadableFileError('damaged', error);
  }
  try {
    // Many protected files can be opened with an empty password.
    const document = await PDFDocument.load(file, { ...loadOptions, password: '' });
    removeEncryptionTables(document);
    return { document, isProtected: true };
  } catch (error) {
    throw new UnreadableFileError('protected', error);
  }
}

/**
 * Removes the tables that describe the encryption. They can't be read once the file is decrypted,
 * and a saved copy with them couldn't be opened.
 */
function removeEncryptionTables({ context }: PDFDocument): void {
  for (const [ref, object] of context.enumerateIndirectObjects())
    if (object instanceof PDFInvalidObject) context.delete(ref);
}

/**
 * Saves the file. The library would draw all fields without an appearance in a font that lacks most
 * letters, so this is switched off.
 */
export const savePdf = (document: PDFDocument): Promise<Bytes> =>
  document.save({ updateFieldAppearances: false });

/**
 * Deletes all objects that are no longer used, so that no program can recover removed data from the
 * file.
 */
export function deleteUnusedObjects({ context }: PDFDocument): void {
  const { Root, Info, Encrypt, ID } = context.trailerInfo;
  const usedRefs = new Set<PDFRef>();
  const toVisit: unknown[] = [Root, Info, Encrypt, ID];
  while (toVisit.length > 0) {
    const object = toVisit.pop();
    if (object instanceof PDFRef) {
      if (!usedRefs.has(object)) toVisit.push(context.lookup(object));
      usedRefs.add(object);
    } else if (object instanceof PDFArray) toVisit.push(...object.asArray());
    else if (object instanceof PDFDict) toVisit.push(...object.values());
    else if (object instanceof PDFStream) toVisit.push(object.dict);
  }
  for (const [ref] of context.enumerateIndirectObjects())
    if (!usedRefs.has(ref)) context.delete(ref);
}

export const fieldsOf = (document: PDFDocument): PDFField[] => document.getForm().getFields();

export interface FieldPlace {
  /** Identifies the place within this file. It is valid only until the file is changed. */
  id: string;
  field: PDFField;
  widget: PDFWidgetAnnotation;
  page: PDFPage;
}

/** The bit that marks a widget as hidden. */
const hiddenFlag = 2;
/** Returns the page of each visible widget. */
function pagesOf(document: PDFDocument): Map<PDFDict, PDFPage> {
  const pages = new Map<PDFDict, PDFPage>();
  for (const page of document.getPages()) {
    const annotations = page.node.Annots();
    if (!annotations) continue;
    for (let index = 0; index < annotations.size(); index += 1) {
      const dict = annotations.lookup(index, PDFDict);
      const isHidden = PDFWidgetAnnotation.fromDict(dict).getFlags() & hiddenFlag;
      if (!isHidden) pages.set(dict, page);
    }
  }
  return pages;
}

export function fieldPlacesIn(document: PDFDocument): FieldPlace[] {
  const pages = pagesOf(document);
  const widgets = fieldsOf(document).flatMap((field) =>
    field.acroField.getWidgets().map((widget) => ({ field, widget })),
  );
  return widgets.flatMap((place, index) => {
    const page = pages.get(place.widget.dict);
    return page ? [{ ...place, page, id: String(index) }] : [];
  });
}
