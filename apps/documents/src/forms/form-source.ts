import { agreed } from '@vandrel/framework/notifications';
import { fieldKinds } from '@vandrel/pdf/fields';
import { Pages } from '@vandrel/pdf/pages';
import type { FormField } from '@vandrel/pdf/write';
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
  const name = file.name.slice(0, -extensionOf(file.name).length - 1);
  const isWord = extensionOf(file.name) === 'docx';
  const pages = isWord
    ? await (await import('@vandrel/pdf/word')).wordToPdf(file)
    : { file: new Uint8Array(await file.arrayBuffer()), missing: '', hasGaps: false };
  const form = await formIn(pages.file);
  // An incomplete file may have readable fields, but its pages can't be displayed. So this tries to
  // open it.
  (await Pages.open(new Blob([pages.file], { type: 'application/pdf' }))).end();
  formAnalytics.picked(form.pages.length, extensionOf(file.name));
  const { missing: missingLetters, hasGaps: hasMissingPictures } = pages;
  return {
    name,
    extension: extensionOf(file.name),
    file: pages.file,
    missingLetters,
    hasMissingPictures,
    form,
  };
}

export const formIn = async (file: Uint8Array) =>
  (await import('@vandrel/pdf/write')).formEngine.read(file);

/**
 * Asks the user whether to remove values that the file already contains, such as a colleague's tax
 * ID. All readers would get them, and the editor doesn't show them.
 */
export async function offerToClearEntries<S extends FormSource>(source: S): Promise<S> {
  const isText = ({ kind }: FormField) => kind === fieldKinds.text || kind === fieldKinds.custom;
  const entered = source.form.fields.filter(
    (field) => isText(field) && !field.isReadOnly && field.value.trim(),
  );
  if (
    entered.length === 0 ||
    !(await agreed(alreadyFilledInMessage(entered.map(nameOfField)), { showClose: false }))
  )
    return source;
  const { formEngine } = await import('@vandrel/pdf/write');
  const file = await formEngine.clear(source.file);
  return {
    ...source,
    file,
    form: { ...(await formIn(file)), isProtected: source.form.isProtected },
  };
}
