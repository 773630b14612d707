import { DataError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { isEqual } from 'es-toolkit';

/**
 * Saves something. If the response is lost or empty, it loads the data to check whether it was
 * saved.
 */
export const ensureSaved = (
  save: () => Promise<unknown>,
  isThere: () => Promise<boolean>,
  entry = new IdempotentRequest(),
): Promise<void> =>
  entry.send(async () => {
    if (isEqual(await save(), {}))
      throw new DataError('The service has not said that it is saved.');
  }, isThere);
