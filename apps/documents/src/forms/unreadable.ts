import { objection } from '@vandrel/framework/errors';
import { message } from '../messages';

/** Why nothing can be made of a file, in words. */
export function unreadable(error: unknown): never {
  const { fault } = error as { fault?: string };
  if (fault !== 'damaged' && fault !== 'protected') throw error;
  const told = message('ERROR', `documents.makeForm.${fault}`, `documents.makeForm.${fault}Text`, []);
  throw objection(told);
}
