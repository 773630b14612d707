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

const loading = { updateMetadata: false, parseSpeed: ParseSpeeds.Medium };

export async function openPdf(
  file: Uint8Array,
): Promise<{ document: PDFDocument; isProtected: boolean }> {
  try {
    const document = await PDFDocument.load(file, loading);
    const isSigned = fieldsOf(document).some(
      (field) => field instanceof PDFSignature && field.acroField.V() !== undefined,
    );
    // A signed file must not be changed, so changes are appended to it.
    return {
      document: isSigned
        ? await PDFDocument.load(file, { ...loading, forIncrementalUpdate: true })
        : document,
      isProtected: false,
    };
  } catch (error) {
    if (!(error instanceof EncryptedPDFError)) throw new UnreadableFileError('damaged', error);
  }
  try {
    // Many protected files can be opened with an empty password.
    const document = await PDFDocument.load(file, { ...loading, password: '' });
    forgetLock(document);
    return { document, isProtected: true };
  } catch (error) {
    throw new UnreadableFileError('protected', error);
  }
}

/**
 * Removes the tables that describe the encryption. They can't be read once the file is decrypted,
 * and a saved copy with them couldn't be opened.
 */
function forgetLock({ context }: PDFDocument): void {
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
  const used = new Set<PDFRef>();
  const waiting: unknown[] = [Root, Info, Encrypt, ID];
  for (let one = waiting.pop(); one !== undefined || waiting.length > 0; one = waiting.pop()) {
    if (one instanceof PDFRef) {
      if (!used.has(one)) waiting.push(context.lookup(one));
      used.add(one);
    } else if (one instanceof PDFArray) waiting.push(...one.asArray());
    else if (one instanceof PDFDict) waiting.push(...one.values());
    else if (one instanceof PDFStream) waiting.push(one.dict);
  }
  for (const [ref] of context.enumerateIndirectObjects()) if (!used.has(ref)) context.delete(ref);
}

export const fieldsOf = (document: PDFDocument): PDFField[] => document.getForm().getFields();

export interface FieldPlace {
  /** Identifies the place within this file. It is valid only until the file is changed. */
  id: string;
  field: PDFField;
  widget: PDFWidgetAnnotation;
  page: PDFPage;
}

const hidden = 2;
/** Returns the page of each visible widget. */
function pagesOf(document: PDFDocument): Map<PDFDict, PDFPage> {
  const pages = new Map<PDFDict, PDFPage>();
  for (const page of document.getPages()) {
    const all = page.node.Annots();
    for (let at = 0; at < (all?.size() ?? 0); at += 1) {
      const dict = all!.lookup(at, PDFDict);
      if ((PDFWidgetAnnotation.fromDict(dict).getFlags() & hidden) === 0) pages.set(dict, page);
    }
  }
  return pages;
}

export function fieldPlacesIn(document: PDFDocument): FieldPlace[] {
  const pages = pagesOf(document);
  const all = fieldsOf(document).flatMap((field) =>
    field.acroField.getWidgets().map((widget) => ({ field, widget })),
  );
  return all.flatMap((place, index) => {
    const page = pages.get(place.widget.dict);
    return page ? [{ ...place, page, id: String(index) }] : [];
  });
}
