import { DataError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { isEqual } from 'es-toolkit';

/**
 * Saves something. If the response is lost or empty, it loads the data to check whether it was
 * saved.
 */
export const ensureSaved = (
  save: () => Promise<unknown>,
  isSaved: () => Promise<boolean>,
  request = new IdempotentRequest(),
): Promise<void> =>
  request.send(async () => {
    const answer = await save();
    if (isEqual(answer, {})) throw new DataError('The service has not said that it is saved.');
  }, isSaved);
