import { DataError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { isEqual } from 'es-toolkit';

/** Saves something, and looks for it where nobody has said that it is there: the answer was lost, or is an empty record. */
export const ensureSaved = (
  save: () => Promise<unknown>,
  isThere: () => Promise<boolean>,
  entry = new IdempotentRequest(),
): Promise<void> =>
  entry.send(async () => {
    if (isEqual(await save(), {})) throw new DataError('The service has not said that it is saved.');
  }, isThere);
