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

export async function openPdf(file: Uint8Array): Promise<{ document: PDFDocument; isProtected: boolean }> {
  try {
    const document = await PDFDocument.load(file, loading);
    const isSigned = fieldsOf(document).some((field) => field instanceof PDFSignature && field.acroField.V() !== undefined);
    // Nothing that somebody has signed elsewhere may change: what is new goes behind it.
    return { document: isSigned ? await PDFDocument.load(file, { ...loading, forIncrementalUpdate: true }) : document, isProtected: false };
  } catch (error) {
    if (!(error instanceof EncryptedPDFError)) throw new UnreadableFileError('damaged', error);
  }
  try {
    // Many that are locked can be read by everybody.
    const document = await PDFDocument.load(file, { ...loading, password: '' });
    forgetLock(document);
    return { document, isProtected: true };
  } catch (error) {
    throw new UnreadableFileError('protected', error);
  }
}

/** What nobody can read any more once the lock is off are the tables that tell of it: with them a saved copy could not be opened. */
function forgetLock({ context }: PDFDocument): void {
  for (const [ref, object] of context.enumerateIndirectObjects()) if (object instanceof PDFInvalidObject) context.delete(ref);
}

/** Without this, whatever has no look yet gets one in a typeface that lacks most letters. */
export const savePdf = (document: PDFDocument): Promise<Bytes> => document.save({ updateFieldAppearances: false });

/** Of what has been taken out, nothing can be read any more, whatever somebody opens the file with. */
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
  /** In this file, as long as nothing changes. */
  id: string;
  field: PDFField;
  widget: PDFWidgetAnnotation;
  page: PDFPage;
}

const hidden = 2;
/** On which page each widget stands. What is hidden stands nowhere. */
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

/** Where fields can be seen. */
export function fieldPlacesIn(document: PDFDocument): FieldPlace[] {
  const pages = pagesOf(document);
  const all = fieldsOf(document).flatMap((field) => field.acroField.getWidgets().map((widget) => ({ field, widget })));
  return all.flatMap((place, at) => {
    const page = pages.get(place.widget.dict);
    return page ? [{ ...place, page, id: String(at) }] : [];
  });
}
