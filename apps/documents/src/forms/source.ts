import { Pages } from '@vandrel/pdf/pages';
import { extensionOf } from '@vandrel/zarnet/file-types';
import type { Source } from './editor';
import { formReports } from './reports';

/** What somebody has picked to make a form of, with letters that it had and that could not be written. */
export async function sourceIn(file: File): Promise<Source & { missing: string }> {
  const name = file.name.slice(0, -extensionOf(file.name).length - 1);
  const isWord = extensionOf(file.name) === 'docx';
  const pages = isWord
    ? await (await import('@vandrel/pdf/word')).pagesOfWord(file)
    : { file: new Uint8Array(await file.arrayBuffer()), missing: '' };
  const form = await formIn(pages.file);
  // Of half a file, fields can be read, but no page can be shown.
  (await Pages.open(new Blob([pages.file], { type: 'application/pdf' }))).end();
  formReports.picked(form.pages.length, extensionOf(file.name));
  return { name, extension: extensionOf(file.name), ...pages, form };
}

export const formIn = async (file: Uint8Array) => (await import('@vandrel/pdf/write')).formEngine.read(file);
