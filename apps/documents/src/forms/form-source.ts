import { agreed } from '@vandrel/framework/notifications';
import { fieldKinds } from '@vandrel/pdf/fields';
import { Pages } from '@vandrel/pdf/pages';
import type { FormField } from '@vandrel/pdf/write';
import { extensionOf } from '@vandrel/zarnet/file-types';
import { alreadyFilledInMessage } from '../messages';
import type { FormSource } from './editor';
import { nameOfField } from './fill-form-controller';
import { formAnalytics } from './form-analytics';

/** What of a Word file could not be taken along. */
export interface Losses {
  /** Letters. */
  missingLetters: string;
  /** Charts or pictures. */
  hasMissingPictures: boolean;
}

/** What somebody has picked to make a form of. */
export async function formSourceOf(file: File): Promise<FormSource & Losses> {
  const name = file.name.slice(0, -extensionOf(file.name).length - 1);
  const isWord = extensionOf(file.name) === 'docx';
  const pages = isWord
    ? await (await import('@vandrel/pdf/word')).wordToPdf(file)
    : { file: new Uint8Array(await file.arrayBuffer()), missing: '', hasGaps: false };
  const form = await formIn(pages.file);
  // Of half a file, fields can be read, but no page can be shown.
  (await Pages.open(new Blob([pages.file], { type: 'application/pdf' }))).end();
  formAnalytics.picked(form.pages.length, extensionOf(file.name));
  const { missing: missingLetters, hasGaps: hasMissingPictures } = pages;
  return { name, extension: extensionOf(file.name), file: pages.file, missingLetters, hasMissingPictures, form };
}

export const formIn = async (file: Uint8Array) => (await import('@vandrel/pdf/write')).formEngine.read(file);

/** What somebody has entered in a file, such as a colleague's tax ID, would stand in everybody's form. The editor doesn't show it. */
export async function offerToClearEntries<S extends FormSource>(source: S): Promise<S> {
  const isText = ({ kind }: FormField) => kind === fieldKinds.text || kind === fieldKinds.custom;
  const entered = source.form.fields.filter((field) => isText(field) && !field.isReadOnly && field.value.trim());
  if (entered.length === 0 || !(await agreed(alreadyFilledInMessage(entered.map(nameOfField)), { showClose: false }))) return source;
  const { formEngine } = await import('@vandrel/pdf/write');
  const file = await formEngine.clear(source.file);
  return { ...source, file, form: { ...(await formIn(file)), isProtected: source.form.isProtected } };
}
