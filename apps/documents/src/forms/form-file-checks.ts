import { objection } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { checkFiles } from '@vandrel/framework/upload';
import { fileLimits } from '../adding/new-file';
import { message } from '../messages';
import { formAnalytics } from './form-analytics';

/** The files from which a form can be created. */
export const formFiles = { accept: '.pdf,.docx', maxSizeMb: fileLimits.maxSizeMb };

/** Throws an error that tells the user why the file can't be used. */
function refuse(fault: 'damaged' | 'protected' | 'several' | 'wrongKind' | 'tooLarge'): never {
  const header = `documents.makeForm.${fault}` as const;
  const text = `documents.makeForm.${fault}Text` as const;
  const args = [`${formFiles.maxSizeMb}`];
  const locale = inject(LocaleService);
  formAnalytics.refused(locale.text(header), locale.text(text, args));
  throw objection(message('ERROR', header, text, { actions: [], args }));
}

export function refuseUnreadableFile(error: unknown): never {
  const { fault } = error as { fault?: string };
  if (fault !== 'damaged' && fault !== 'protected') throw error;
  refuse(fault);
}

/**
 * Returns the only file. Several dropped files are refused, as it is unclear which one is meant.
 */
export function requireSingleFile([file, ...others]: readonly File[]): File {
  if (others.length > 0) refuse('several');
  const fault = checkFiles([file!], formFiles).get(file!)?.[0];
  if (fault === 'wrongKind' || fault === 'tooLarge') refuse(fault);
  return file!;
}
