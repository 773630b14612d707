import { agreed } from '@vandrel/framework/notifications';
import { fieldKinds } from '@vandrel/pdf/fields';
import { Pages } from '@vandrel/pdf/pages';
import type { FormField, PdfForm } from '@vandrel/pdf/write';
import { extensionOf } from '@vandrel/zarnet/file-types';
import { alreadyFilledInMessage } from '../messages';
import type { FormSource } from './editor';
import { nameOfField } from './fill-form-controller';
import { formAnalytics } from './form-analytics';

/** What was lost when a Word file was converted. */
export interface Losses {
  /** Characters that the PDF's font lacks. */
  missingLetters: string;
  /** True if charts or pictures are missing. */
  hasMissingPictures: boolean;
}

/** Converts the picked file to the source of a form. */
export async function formSourceOf(file: File): Promise<FormSource & Losses> {
  const extension = extensionOf(file.name);
  const name = file.name.slice(0, -extension.length - 1);
  const isWord = extension === 'docx';
  const pdf = isWord
    ? await pdfFromWord(file)
    : { file: new Uint8Array(await file.arrayBuffer()), missing: '', hasGaps: false };
  const form = await formIn(pdf.file);
  // An incomplete file may have readable fields, but its pages can't be displayed. So this tries to
  // open it.
  const pages = await Pages.open(new Blob([pdf.file], { type: 'application/pdf' }));
  pages.end();
  formAnalytics.picked(form.pages.length, extension);
  return {
    name,
    extension,
    file: pdf.file,
    missingLetters: pdf.missing,
    hasMissingPictures: pdf.hasGaps,
    form,
  };
}

async function pdfFromWord(file: File) {
  const { wordToPdf } = await import('@vandrel/pdf/word');
  return wordToPdf(file);
}

export async function formIn(file: Uint8Array): Promise<PdfForm> {
  const { formEngine } = await import('@vandrel/pdf/write');
  return formEngine.read(file);
}

/**
 * Asks the user whether to remove values that the file already contains, such as a colleague's tax
 * ID. All readers would get them, and the editor doesn't show them.
 */
export async function offerToClearEntries<S extends FormSource>(source: S): Promise<S> {
  const isText = ({ kind }: FormField) => kind === fieldKinds.text || kind === fieldKinds.custom;
  const entered = source.form.fields.filter(
    (field) => isText(field) && !field.isReadOnly && field.value.trim(),
  );
  if (entered.length === 0) return source;
  const question = alreadyFilledInMessage(entered.map(nameOfField));
  const mustClear = await agreed(question, { showClose: false });
  if (!mustClear) return source;
  const { formEngine } = await import('@vandrel/pdf/write');
  const file = await formEngine.clear(source.file);
  const form = await formIn(file);
  return { ...source, file, form: { ...form, isProtected: source.form.isProtected } };
}
