import { objection } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { message } from '../messages';
import { formReports } from './reports';

/** Why nothing can be made of a file, in words. */
export function unreadable(error: unknown): never {
  const { fault } = error as { fault?: string };
  if (fault !== 'damaged' && fault !== 'protected') throw error;
  const [header, text] = [`documents.makeForm.${fault}`, `documents.makeForm.${fault}Text`] as const;
  const locale = inject(LocaleService);
  formReports.refused(locale.text(header), locale.text(text));
  const told = message('ERROR', header, text, []);
  throw objection(told);
}
